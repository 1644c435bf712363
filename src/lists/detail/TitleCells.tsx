/*
 * Draws a single title, as a poster cell for the grid or as a row for the list view. Both share
 * the rank badge, the name with its year, and the button that toggles tracking. No state is kept
 * here: flags and handlers come in as props, and a press goes straight back out through them. In
 * both layouts the tracking button is a sibling of the pressable area, not a child, so pressing it
 * toggles without also opening the title.
 */
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import type { ListItemRecord } from '@/lists/service/records';
import { IconButton } from '@/ui/controls/IconButton';
import { idleCircle } from '@/ui/controls/PlanButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { yearFromItem } from './listLabels';

/**
 * Shared by the badges and the button over the poster, so that they keep the same distance from
 * its edges.
 */
const BADGE_INSET = 5;

type Props = {
  item: ListItemRecord;
  /** The place in the order shown, from 1. */
  rank: number;
  isTracked: boolean;
  /**
   * Passed to the tracking button as its busy state.
   */
  isToggling: boolean;
  onOpen: () => void;
  onToggle: () => void;
  onMenu: () => void;
};

/**
 * The outer view fills its column up to the given width and is the frame the tracking button is
 * positioned in. Rank, type badge and button take three different corners of the poster, so they
 * don't cover each other.
 */
export function TitleGridCell(props: Props & { width: number; hasMediaBadge: boolean }) {
  const { item, rank, width, hasMediaBadge, onOpen } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.fill, { maxWidth: width }]}>
      <PressableScale accessibilityRole="link" hitSlop={0} onPress={onOpen} style={styles.cell}>
        <Poster uri={posterUrl(item.posterPath, 'w342')}>
          <RankBadge rank={rank} />
          {hasMediaBadge && (
            <ImageBadge
              label={t(`listDetail.mediaBadge.${item.mediaType === 'movie' ? 'movie' : 'show'}`)}
              corner="top-start"
              inset={BADGE_INSET}
            />
          )}
        </Poster>
        <TitleTexts item={item} size={12} />
      </PressableScale>
      <TrackButton {...props} isOverPoster />
    </View>
  );
}

/**
 * Asks for a smaller poster size than the grid, as the picture is just 52 wide. A long press on
 * the row or on its button opens the menu.
 */
export function TitleListRow(props: Props) {
  const { item, rank, onOpen, onMenu } = props;
  const styles = useStyles(getStyles);
  return (
    <View style={styles.row}>
      <PressableScale
        accessibilityRole="link"
        hitSlop={0}
        onPress={onOpen}
        onLongPress={onMenu}
        outerStyle={styles.fill}
        style={styles.row}
      >
        <Poster uri={posterUrl(item.posterPath, 'w185')} width={52} height={78} radius={8}>
          <RankBadge rank={rank} />
        </Poster>
        <View style={styles.fill}>
          <TitleTexts item={item} size={14.5} />
        </View>
      </PressableScale>
      <TrackButton {...props} />
    </View>
  );
}

function RankBadge({ rank }: { rank: number }) {
  return <ImageBadge label={String(rank)} corner="bottom-start" inset={BADGE_INSET} />;
}

function TitleTexts({ item, size }: { item: ListItemRecord; size: number }) {
  // Null when the title has no usable release date; the year line is then left out.
  const year = yearFromItem(item);
  return (
    <View>
      <Text size={size} weight="700" numberOfLines={2}>
        {item.title}
      </Text>
      {year && (
        <Text variant="caption" color="gray">
          {year}
        </Text>
      )}
    </View>
  );
}

/**
 * One button for two settings: small and floating over the poster in the grid, larger and outlined
 * in a row. The title's name is its accessibility hint, since the label is the same for every
 * title in the same state.
 */
function TrackButton(props: Props & { isOverPoster?: boolean }) {
  const { item, isTracked, isToggling, isOverPoster, onToggle, onMenu } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // Applies while the title is untracked. Over a poster the icon is white in any theme, because
  // the picture behind it doesn't follow the theme; in a row it uses the theme's ink. Once
  // tracked, the primary colours replace it and idleCircle is left off.
  const idle = { color: isOverPoster ? '#FFFFFF' : 'ink' };
  return (
    <IconButton
      icon={isTracked ? 'checkmark' : 'add'}
      label={t(isTracked ? 'listDetail.planToWatch.remove' : 'listDetail.planToWatch.add')}
      accessibilityHint={item.title}
      size={isOverPoster ? 26 : 36}
      iconSize={isOverPoster ? 16 : 20}
      {...(isTracked ? { color: 'onPrimary', background: 'primary' } : idle)}
      busy={isToggling}
      haptic
      onPress={onToggle}
      onLongPress={onMenu}
      style={isOverPoster ? [styles.overPoster, !isTracked && idleCircle] : styles.outlined}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    fill: { flex: 1 },
    cell: { gap: 6 },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    overPoster: { position: 'absolute', top: BADGE_INSET, end: BADGE_INSET },
    outlined: { borderWidth: 1, borderColor: colors.border },
  });
