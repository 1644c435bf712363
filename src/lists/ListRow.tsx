import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useShortLines } from '@/ui/largeText';
import { Poster } from '@/ui/pictures/Poster';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { getListCategoryBadge, isListEmpty, listMetaLine } from './listRules';
import type { ListRecord } from './service/records';

const MEDIA_HEIGHT = 58;

type Props = {
  list: ListRecord;
  onPress: () => void;
  /** Replaces the chevron; may be a control of its own. */
  trailing?: ReactNode;
};

/** The card of a list of any source. */
export function ListRow({ list, onPress, trailing }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const now = useMinuteSince(list.updatedAt);
  const badge = getListCategoryBadge(list, colors);
  const accent = badge?.color ?? colors.primary;
  const tint = { borderColor: withAlpha(accent, 0.2), backgroundColor: withAlpha(accent, 0.06) };
  const hasTrailing = trailing !== undefined;
  // An empty list cannot be opened, but one's own is filled, renamed and deleted on its page.
  const isClosed = isListEmpty(list) && list.relation !== 'owned';

  const button = (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ disabled: isClosed }}
      disabled={isClosed}
      hitSlop={0}
      onPress={onPress}
      outerStyle={hasTrailing && styles.fill}
      style={[styles.row, !hasTrailing && [styles.card, tint]]}
    >
      <View style={styles.info}>
        {badge && (
          <View style={[styles.badge, { backgroundColor: withAlpha(accent, 0.15) }]}>
            <Icon name={badge.icon} size={10} color={accent} />
            <Text size={9.5} weight="800" color={accent} latin>
              {badge.label}
            </Text>
          </View>
        )}
        <Text size={14.5} weight="800" numberOfLines={2}>
          {list.title}
        </Text>
        <View style={styles.meta}>
          {list.sourceType !== 'entity' && list.itemCount === null && <View style={styles.live} />}
          <Text
            size={11}
            color="gray"
            latin
            numberOfLines={hasTrailing ? 3 : 2}
            style={styles.fill}
          >
            {/* A number stays on one line with its noun. */}
            {listMetaLine(list, now).replace(/(\d) (?=\w)/g, '$1\u00a0')}
          </Text>
        </View>
      </View>
      <ListMedia list={list} isCompact={hasTrailing} />
      {!hasTrailing && <ChevronCircle color={accent} />}
    </PressableScale>
  );

  // A control inside a button would be out of reach for screen readers.
  if (!hasTrailing) return button;
  return (
    <View style={[styles.card, styles.withTrailing, tint]}>
      {button}
      {trailing}
    </View>
  );
}

/** How many posters a card shows. One leaves its texts room on a small phone. */
export const usePosterCount = () => (useShortLines() ? 1 : 3);

/** `isCompact` overlaps the posters, which leaves the texts room beside a button. */
function ListMedia({ list, isCompact }: { list: ListRecord; isCompact: boolean }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const posterCount = usePosterCount();
  if (isListEmpty(list)) {
    return (
      <View style={styles.empty}>
        <Text variant="caption" color="gray" align="center">
          {/* 'Coming Soon' is English in both languages, like the card's other labels. */}
          {list.relation === 'owned' ? t('listDetail.empty') : 'Coming\nSoon'}
        </Text>
      </View>
    );
  }
  if (list.sourceType === 'entity') {
    return (
      <Poster
        uri={posterUrl(list.logoPath, 'w185')}
        width={MEDIA_HEIGHT}
        height={MEDIA_HEIGHT}
        contentFit="contain"
        fallback={<Icon name="business-outline" size={22} color="gray" />}
      />
    );
  }
  const paths = list.coverPosterPaths.filter(Boolean).slice(0, posterCount);
  return (
    <View style={styles.posters}>
      {(paths.length > 0 ? paths : [null]).map((path, index) => (
        <Poster
          key={index}
          uri={posterUrl(path, 'w185')}
          width={40}
          height={MEDIA_HEIGHT}
          radius={6}
          style={isCompact && [{ zIndex: 3 - index }, index > 0 && styles.overlapping]}
        />
      ))}
    </View>
  );
}

/** The mark at the end of a card that opens something. */
export function ChevronCircle({ color }: { color: string }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.chevron, { borderColor: withAlpha(color, 0.4) }]}>
      <Icon name={CHEVRON_FORWARD} size={14} color={color} />
    </View>
  );
}

/** Placeholders for a column of cards. */
export function CardSkeletons({ count, height }: { count: number; height: number }) {
  return (
    <SkeletonStack
      count={count}
      renderItem={() => <Skeleton height={height} borderRadius={radius.lg} />}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    fill: { flex: 1 },
    card: { borderWidth: 1, borderRadius: radius.lg },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, padding: spacing.md },
    withTrailing: { flexDirection: 'row', alignItems: 'center', paddingEnd: spacing.md },
    info: { flex: 1, gap: spacing.xs },
    badge: {
      flexDirection: 'row',
      alignItems: 'center',
      alignSelf: 'flex-start',
      gap: spacing.xs,
      paddingHorizontal: spacing.sm,
      paddingVertical: 2,
      borderRadius: radius.pill,
    },
    meta: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    live: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.success },
    posters: { flexDirection: 'row', gap: 3 },
    overlapping: { marginStart: -29 },
    empty: {
      width: 84,
      minHeight: MEDIA_HEIGHT,
      justifyContent: 'center',
      paddingHorizontal: spacing.xs,
      borderWidth: 1,
      borderStyle: 'dashed',
      borderColor: withAlpha(colors.gray, 0.5),
      borderRadius: radius.sm,
    },
    chevron: {
      width: 26,
      height: 26,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderRadius: 13,
    },
  });
