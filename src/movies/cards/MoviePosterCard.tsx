import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { gridPosterSize, posterUrl } from '@/catalog/images';
import { PlanButton } from '@/ui/controls/PlanButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useLineLimit } from '@/ui/largeText';
import { Poster } from '@/ui/pictures/Poster';

import {
  Badge,
  CardLine,
  type CardProps,
  MenuButton,
  TickButton,
  useRemovalStyle,
} from './cardParts';
import { metaLine } from './filmLabels';
import { VondrelScore } from './VondrelScore';

/** A film as one cell of a poster grid. */
export function MoviePosterCard(props: CardProps & { badgeLabel?: string }) {
  const { item, onOpen, badgeLabel, extraMeta, onCheck, checking, plan, onOpenMenu } = props;
  const { title } = item;
  const removal = useRemovalStyle(props.removing, 0.88);
  return (
    <Animated.View style={removal}>
      <PressableScale onPress={onOpen} hitSlop={0} accessibilityRole="button" style={styles.body}>
        <Poster
          uri={posterUrl(item.poster_path, gridPosterSize)}
          recyclingKey={item.id}
          style={styles.poster}
        >
          {!!badgeLabel && <Badge label={badgeLabel} corner="bottom-start" inset={6} />}
        </Poster>
        <CardLine size={12.5} weight="700" color="ink" numberOfLines={2}>
          {title}
        </CardLine>
        <CardLine>{metaLine(item)}</CardLine>
        <CardLine color="primary" numberOfLines={useLineLimit()}>
          {extraMeta}
        </CardLine>
        <VondrelScore size={26} style={styles.score} />
      </PressableScale>
      {/* Over the poster but outside the card's button, so that screen readers reach them. */}
      <View style={styles.overlay}>
        {plan && <PlanButton {...plan} title={title} size={26} />}
        {onCheck && <TickButton busy={checking} onPress={onCheck} title={title} size={26} />}
        {onOpenMenu && (
          <MenuButton overPoster onPress={onOpenMenu} title={title} size={24} style={styles.menu} />
        )}
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  body: { gap: 2 },
  poster: { marginBottom: 4 },
  score: { marginTop: 2 },
  overlay: {
    position: 'absolute',
    top: 0,
    width: '100%',
    aspectRatio: 2 / 3,
    alignItems: 'flex-end',
    padding: 6,
    pointerEvents: 'box-none',
  },
  menu: { position: 'absolute', end: 6, bottom: 6 },
});
