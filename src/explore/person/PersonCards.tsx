import { StyleSheet, View } from 'react-native';

import { relativeDateLabel } from '@/catalog/englishDateLabels';
import { posterUrl } from '@/catalog/images';
import { useToday } from '@/core/hooks/usePresentTime';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import { useShortLines } from '@/ui/largeText';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { darkColors, radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import type { CreditLibrarySummary } from './creditLibrary';
import type { PersonCredit } from './credits';
import { describeRolesLocalized, getPersonLibraryCards } from './personLabels';

const UPCOMING_CARD_WIDTH = 140;

/** How many of the person's titles the user has watched, is watching, plans and loves. */
export function PersonLibraryCards({ summary }: { summary: CreditLibrarySummary | undefined }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const hasShortLines = useShortLines();
  const progress = summary?.watchingProgress ?? null;
  return (
    <View style={styles.cards}>
      {getPersonLibraryCards(t).map(({ key, label, icon, tone }) => {
        const isActive = !!summary?.[key];
        const color = isActive ? tone : 'gray';
        const tint = {
          borderColor: withAlpha(colors[tone], 0.333),
          backgroundColor: withAlpha(colors[tone], 0.07),
        };
        return (
          <View
            key={key}
            accessible
            style={[styles.card, hasShortLines && styles.half, isActive && tint]}
          >
            <View style={styles.label}>
              <Icon name={icon} size={17} color={color} />
              <Text size={11} weight="700" color={color} numberOfLines={1}>
                {label}
              </Text>
            </View>
            <View style={styles.figures}>
              <Text size={20} weight="800" color={isActive ? tone : 'ink'}>
                {summary?.[key] ?? NO_FIGURE}
              </Text>
              {key === 'watching' && progress !== null && (
                <Text variant="caption" color={color}>{`${Math.round(progress * 100)}%`}</Text>
              )}
            </View>
          </View>
        );
      })}
    </View>
  );
}

export function PersonUpcomingCard(props: { credit: PersonCredit; onPress: () => void }) {
  const { credit, onPress } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const today = useToday();
  const roles = describeRolesLocalized(t, credit.roles);
  return (
    <PressableScale accessibilityRole="link" hitSlop={0} onPress={onPress} style={styles.upcoming}>
      <Poster
        uri={posterUrl(credit.posterPath, 'w342')}
        height={200}
        radius={radius.lg}
        fallback={
          <View aria-hidden style={styles.noPoster}>
            <Icon name="film-outline" size={26} color="gray" />
            <Text variant="caption" color="gray" align="center" numberOfLines={3}>
              {credit.title}
            </Text>
          </View>
        }
      >
        <ImageBadge
          label={relativeDateLabel(credit.releaseDate, today) || t('personDetail.tba')}
          corner="top-end"
          color={darkColors.primary}
        />
      </Poster>
      <Text weight="700" numberOfLines={2}>
        {credit.title}
      </Text>
      {!!roles && (
        <Text variant="caption" color="gray" numberOfLines={2}>
          {roles}
        </Text>
      )}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    cards: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    half: { flexBasis: '40%' },
    card: {
      flexGrow: 1,
      flexBasis: 0,
      minHeight: 92,
      justifyContent: 'space-between',
      padding: spacing.sm,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    label: { alignItems: 'flex-start', gap: spacing.xs },
    figures: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'baseline',
      columnGap: spacing.xs,
    },
    upcoming: { width: UPCOMING_CARD_WIDTH, gap: spacing.xs },
    noPoster: { alignItems: 'center', gap: spacing.sm, padding: spacing.md },
  });
