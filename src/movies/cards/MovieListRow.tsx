import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import { PlaybackSeekBar } from '@/playback/PlaybackSeekBar';
import { RowPlaybackButton } from '@/playback/RowPlaybackButton';
import { useRowSession } from '@/playback/useRowSession';
import { AskAiButton } from '@/taste/ask/AskAiButton';
import { PlanButton } from '@/ui/controls/PlanButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { rowCard } from '@/ui/list/rowCard';
import { Poster } from '@/ui/pictures/Poster';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CardLine, type CardProps, MenuButton, TickButton, useRemovalStyle } from './cardParts';
import { metaLine } from './filmLabels';
import { VondrelScore } from './VondrelScore';

type Props = CardProps & {
  ratingsLine?: string | null;
  /** Whether the user may ask the AI about it. */
  askAi?: boolean;
  /** Called when a viewing ran to its end and ticked the film. */
  onTicked?: () => void;
};

const POSTER_WIDTH = 56;

/** A film as a row of a list. With `onCheck` it also carries the ask-AI and play buttons. */
export function MovieListRow(props: Props) {
  const { item, onOpen, ratingsLine, extraMeta, onCheck, checking, plan, onOpenMenu } = props;
  const { id, title } = item;
  const styles = useStyles(getStyles);
  const removal = useRemovalStyle(props.removing, 0.95);
  const { session, changeSession } = useRowSession({ id, isFilm: true });
  return (
    <Animated.View style={[styles.card, removal]}>
      <View style={styles.row}>
        <PressableScale
          onPress={onOpen}
          hitSlop={0}
          accessibilityRole="button"
          outerStyle={styles.fill}
          style={styles.main}
        >
          <Poster uri={posterUrl(item.poster_path)} width={POSTER_WIDTH} recyclingKey={id} />
          <View style={[styles.fill, styles.texts]}>
            <CardLine size={14.5} weight="700" color="ink" numberOfLines={2}>
              {title}
            </CardLine>
            <CardLine color="ink">{ratingsLine}</CardLine>
            <CardLine>{metaLine(item)}</CardLine>
            <CardLine color="primary">{extraMeta}</CardLine>
            <VondrelScore size={24} />
          </View>
        </PressableScale>
        {plan && <PlanButton {...plan} title={title} size={30} />}
        {onCheck && (
          <>
            <AskAiButton
              row={{ ...item, media_type: 'movie' }}
              session={session}
              enabled={props.askAi}
            />
            <TickButton busy={checking} onPress={onCheck} title={title} size={30} />
            <RowPlaybackButton
              watchlistId={id}
              session={session}
              onChange={changeSession}
              canPlay
              playLabel={title}
              onTicked={props.onTicked}
              size={30}
            />
          </>
        )}
        {onOpenMenu && <MenuButton onPress={onOpenMenu} title={title} size={24} />}
      </View>
      <PlaybackSeekBar compact session={session} onSeeked={changeSession} style={styles.seekBar} />
    </Animated.View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { ...rowCard(colors), flexDirection: 'column', alignItems: 'stretch', gap: 4 },
    row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    main: { flexDirection: 'row', alignItems: 'center', gap: 12 },
    fill: { flex: 1, minWidth: 0 },
    texts: { gap: 3 },
    seekBar: { marginStart: POSTER_WIDTH + 12 },
  });
