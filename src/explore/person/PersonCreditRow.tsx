import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { LibraryStatus } from '@/core/backend/database';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Poster } from '@/ui/pictures/Poster';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import type { CreditLibraryState } from './creditLibrary';
import type { PersonCredit } from './credits';
import { formatCreditLengthLabel, formatRoleEpisodeCount } from './personLabels';

const POSTER_WIDTH = 62;
const BADGE_SIZE = 30;

type Badge = { icon: IconName; tone: keyof ThemePalette; isFilled?: boolean };

const FAVORITE_BADGE: Badge = { icon: 'star', tone: 'warning', isFilled: true };
const NEUTRAL_BADGE: Badge = { icon: 'add', tone: 'gray' };
const STATUS_BADGES: Partial<Record<LibraryStatus, Badge>> = {
  completed: { icon: 'checkmark', tone: 'primary', isFilled: true },
  watching: { icon: 'play', tone: 'success', isFilled: true },
  planned: { icon: 'bookmark', tone: 'ink' },
  dropped: { icon: 'close', tone: 'gray' },
};

type Props = { credit: PersonCredit; libraryRow?: CreditLibraryState; onPress: () => void };

export function PersonCreditRow({ credit, libraryRow, onPress }: Props) {
  const { t } = useTranslation();
  const { writingDirection } = useI18nLayout();
  return (
    <PressableScale accessibilityRole="link" hitSlop={0} onPress={onPress} style={styles.row}>
      <Poster uri={posterUrl(credit.posterPath, 'w185')} width={POSTER_WIDTH} />
      <View style={styles.body}>
        <Text size={14.5} weight="700" numberOfLines={2}>
          {credit.title}
        </Text>
        <Text variant="caption" color="gray">
          {[credit.year, formatCreditLengthLabel(t, credit)].filter(Boolean).join(' • ')}
        </Text>
        {credit.roles.map(({ kind, label, episodeCount }) => (
          <Text
            key={kind + label}
            size={12}
            color="gray"
            numberOfLines={1}
            style={{ writingDirection }}
          >
            {`•  ${label}${episodeCount ? ` ${formatRoleEpisodeCount(t, episodeCount)}` : ''}`}
          </Text>
        ))}
      </View>
      <StatusBadge state={libraryRow} />
      <Icon name={CHEVRON_FORWARD} size={16} color="gray" />
    </PressableScale>
  );
}

function StatusBadge({ state }: { state?: CreditLibraryState }) {
  const { colors } = useTheme();
  const { icon, tone, isFilled } = state?.isFavorite
    ? FAVORITE_BADGE
    : (state?.status && STATUS_BADGES[state.status]) || NEUTRAL_BADGE;
  const face = isFilled
    ? { borderColor: withAlpha(colors[tone], 0.4), backgroundColor: withAlpha(colors[tone], 0.133) }
    : { borderColor: colors.border };
  return (
    <View style={[styles.badge, face]}>
      <Icon name={icon} size={15} color={tone} />
    </View>
  );
}

export function PersonCreditRowSkeleton() {
  return (
    <View style={styles.row}>
      <Skeleton width={POSTER_WIDTH} height={93} borderRadius={radius.sm} />
      <View style={[styles.body, styles.bars]}>
        <Skeleton width="72%" height={14} borderRadius={4} />
        <Skeleton width="46%" height={11} borderRadius={4} />
        <Skeleton width="60%" height={11} borderRadius={4} />
        <Skeleton width="40%" height={11} borderRadius={4} />
      </View>
      <Skeleton width={BADGE_SIZE} height={BADGE_SIZE} borderRadius={radius.pill} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
  },
  body: { flex: 1, gap: 3 },
  bars: { gap: spacing.sm },
  badge: {
    width: BADGE_SIZE,
    height: BADGE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.pill,
  },
});
