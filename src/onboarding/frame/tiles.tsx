import { Children, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { chunk } from '@/core/backend/bulkReads';
import { CheckMark } from '@/ui/controls/Checkbox';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Poster } from '@/ui/pictures/Poster';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

const POSTER_RATIO = 2 / 3;

/** Lays its children out in equal columns; empty cells complete the last row. */
export function TileGrid({ columns, children }: PropsWithChildren<{ columns: number }>) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.grid}>
      {chunk(Children.toArray(children), columns).map((tiles, row) => (
        <View key={row} style={styles.row}>
          {Array.from({ length: columns }, (_, column) => (
            <View key={column} style={styles.cell}>
              {tiles[column]}
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

export function SkeletonGrid({ columns, count }: { columns: number; count: number }) {
  const styles = useStyles(getStyles);
  return (
    <TileGrid columns={columns}>
      {Array.from({ length: count }, (_, index) => (
        <View key={index} style={styles.placeholder}>
          <Skeleton borderRadius={radius.md} style={styles.skeleton} />
        </View>
      ))}
    </TileGrid>
  );
}

function SelectBadge({ selected, onImage }: { selected: boolean; onImage?: boolean }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.badge, onImage && styles.imageBadge]}>
      <CheckMark round size={22} checked={selected} />
    </View>
  );
}

type TileProps = {
  selected?: boolean;
  onPress: () => void;
  label?: string;
  /** Width over height. */
  aspectRatio?: number;
  /** For a tile without a label. */
  accessibilityLabel?: string;
};

const checkboxProps = ({ selected = false, onPress, accessibilityLabel }: TileProps) =>
  ({
    accessibilityRole: 'checkbox',
    accessibilityState: { checked: selected },
    accessibilityLabel,
    haptic: true,
    hitSlop: 0,
    onPress,
  }) as const;

/** A tile to pick, with a glyph or a logo as its children. */
export function OnboardingSelectCard(props: PropsWithChildren<TileProps>) {
  const { selected = false, label, aspectRatio = 1, children } = props;
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      {...checkboxProps(props)}
      style={[styles.card, styles.frame, selected && styles.selected, { aspectRatio }]}
    >
      <View aria-hidden style={styles.picture}>
        {children}
      </View>
      <Text size={11.5} weight="700" align="center" numberOfLines={1}>
        {label}
      </Text>
      <SelectBadge selected={selected} />
    </PressableScale>
  );
}

/** A poster or photo to pick. */
export function OnboardingImageCard(props: TileProps & { uri: string | null }) {
  const { uri, selected = false, label, aspectRatio = POSTER_RATIO } = props;
  const styles = useStyles(getStyles);
  return (
    <PressableScale {...checkboxProps(props)} style={styles.imageCard}>
      <Poster
        uri={uri}
        recyclingKey={uri}
        aspectRatio={aspectRatio}
        radius={radius.md}
        style={[styles.frame, selected && styles.selected]}
      >
        <SelectBadge selected={selected} onImage />
      </Poster>
      {!!label && (
        <Text size={11.5} weight="700" align="center" numberOfLines={1}>
          {label}
        </Text>
      )}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    grid: { gap: spacing.sm },
    row: { flexDirection: 'row', gap: spacing.sm },
    cell: { flex: 1 },
    placeholder: { aspectRatio: POSTER_RATIO },
    skeleton: { height: '100%' },
    badge: {
      position: 'absolute',
      top: spacing.xs,
      end: spacing.xs,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    // The grey ring alone would vanish on a picture.
    imageBadge: { top: spacing.sm, end: spacing.sm, backgroundColor: 'rgba(0, 0, 0, 0.45)' },
    frame: { borderWidth: 1.5, borderColor: colors.border },
    selected: { borderColor: colors.primary },
    card: {
      paddingHorizontal: 2,
      paddingTop: spacing.lg,
      paddingBottom: spacing.sm,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    picture: { flex: 1, alignItems: 'center', justifyContent: 'center' },
    imageCard: { gap: spacing.xs, borderRadius: radius.md },
  });
