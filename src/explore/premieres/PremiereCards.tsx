import { StyleSheet, View } from 'react-native';

import { relativeDateLabel } from '@/catalog/englishDateLabels';
import { posterUrl } from '@/catalog/images';
import { useToday } from '@/core/hooks/usePresentTime';
import { PlanButton } from '@/ui/controls/PlanButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useLineLimit } from '@/ui/largeText';
import { rowCard } from '@/ui/list/rowCard';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { PremiereItem } from './premieres';

const NO_POSTER = <Icon name="tv-outline" size={22} color="gray" />;

type Props = {
  item: PremiereItem;
  isTracked: boolean;
  isAdding: boolean;
  onAdd: () => void;
  onOpen: () => void;
};

function useMetaLine(item: PremiereItem, separator: string): string {
  return [relativeDateLabel(item.premiere_date, useToday()), item.network]
    .filter(Boolean)
    .join(separator);
}

export function PremiereRow(props: Props) {
  const { item, onOpen } = props;
  const styles = useStyles(getStyles);
  const meta = useMetaLine(item, '  ·  ');
  return (
    <View style={styles.card}>
      <PressableScale
        accessibilityRole="link"
        hitSlop={0}
        onPress={onOpen}
        outerStyle={styles.fill}
        style={styles.row}
      >
        <Poster uri={posterUrl(item.poster_path)} width={56} fallback={NO_POSTER} />
        <View style={styles.fill}>
          <Text size={14.5} weight="700" numberOfLines={useLineLimit()}>
            {item.title}
          </Text>
          <Text variant="caption" color="gray" numberOfLines={1} latin style={styles.meta}>
            {meta}
          </Text>
        </View>
      </PressableScale>
      <AddButton {...props} size={34} />
    </View>
  );
}

export function PremiereGridCard(props: Props) {
  const { item, onOpen } = props;
  const styles = useStyles(getStyles);
  const meta = useMetaLine(item, ' · ');
  return (
    <View>
      <PressableScale accessibilityRole="link" hitSlop={0} onPress={onOpen}>
        <Poster uri={posterUrl(item.poster_path)} fallback={NO_POSTER} />
        <Text variant="caption" size={12} align="center" numberOfLines={2} style={styles.name}>
          {item.title}
        </Text>
        <Text size={11} color="gray" align="center" numberOfLines={1} latin style={styles.meta}>
          {meta || 'New'}
        </Text>
      </PressableScale>
      <View style={styles.overPoster}>
        <AddButton {...props} size={28} />
      </View>
    </View>
  );
}

function AddButton({ item, isTracked, isAdding, onAdd, size }: Props & { size: number }) {
  const styles = useStyles(getStyles);
  return isTracked ? (
    <View
      accessible
      role="img"
      aria-label="In your library"
      style={[styles.badge, { width: size, height: size }]}
    >
      <Icon name="checkmark" size={size * 0.6} color="onPrimary" />
    </View>
  ) : (
    <PlanButton added={false} adding={isAdding} title={item.title} size={size} onPress={onAdd} />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    fill: { flex: 1 },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    card: { ...rowCard(colors), marginBottom: 10 },
    name: { marginTop: 6 },
    meta: { marginTop: 2 },
    // Covers exactly the poster, to place the button in its corner.
    overPoster: {
      position: 'absolute',
      width: '100%',
      aspectRatio: 2 / 3,
      alignItems: 'flex-end',
      justifyContent: 'flex-end',
      padding: 6,
      pointerEvents: 'box-none',
    },
    badge: {
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
  });
