import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { PopScale } from '@/ui/motion/PopScale';
import { StatRing } from '@/ui/rings/StatRing';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { openLibrarySegment, openMoviesSegment } from './homeLinks';
import { HomeSectionHeader } from './rails/HomeRail';
import type { Home } from './useHome';

type Props = {
  continueCount: number;
  counts: Home['counts'];
  goal: { pct: number; hasGoal: boolean };
  onTrailers: () => void;
};

/** The four counters and the ring of the weekly goal. */
export function JourneyCard({ continueCount, counts, goal, onTrailers }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const percent = goal.hasGoal ? `${Math.round(goal.pct * 100)}%` : NO_FIGURE;
  return (
    <Card style={styles.card}>
      <HomeSectionHeader title={t('home.watchJourney')} />
      <View style={styles.cells}>
        <ActionStatCell
          icon="play-circle-outline"
          value={continueCount}
          label={t('home.continue')}
          onPress={() => openLibrarySegment(navigation, 'continue')}
        />
        <ActionStatCell
          icon="cloud-download-outline"
          value={counts?.digitalCount}
          label={t('home.digital')}
          onPress={() => openMoviesSegment(navigation, 'digital')}
        />
        <ActionStatCell
          icon="videocam-outline"
          value={counts?.theaterCount}
          label={t('home.theaters')}
          onPress={() => openMoviesSegment(navigation, 'theaters')}
        />
        <ActionStatCell
          icon="film-outline"
          value={counts?.trailerCount}
          label={t('home.trailers')}
          onPress={onTrailers}
        />
        <View style={styles.goalCell}>
          <PressableScale
            accessibilityRole="button"
            accessibilityLabel={
              goal.hasGoal ? `${t('home.weeklyGoal')}, ${percent}` : t('home.weeklyGoal')
            }
            hitSlop={0}
            onPress={() => navigation.navigate('Profile', { screen: 'GoalHome', initial: false })}
          >
            <StatRing
              progress={goal.pct}
              size={64}
              strokeWidth={6.5}
              color={colors.primary}
              trackColor={colors.border}
            >
              <Text size={13} weight="800" latin style={styles.percent}>
                {percent}
              </Text>
            </StatRing>
          </PressableScale>
          <Text size={9.5} color="gray" aria-hidden style={styles.goalLabel}>
            {t('home.goal')}
          </Text>
        </View>
      </View>
    </Card>
  );
}

type CellProps = { icon: IconName; value?: number | string; label: string; onPress: () => void };

function ActionStatCell({ icon, value = NO_FIGURE, label, onPress }: CellProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityLabel={`${label}, ${value}`}
      dim={0.5}
      hitSlop={{ top: 12, bottom: 12 }}
      onPress={onPress}
      outerStyle={styles.cell}
      style={styles.content}
    >
      <Text size={11} color="gray" numberOfLines={1}>
        {`${label} `}
      </Text>
      <PopScale trigger={value}>
        <Text size={19} weight="800">
          {value}
        </Text>
      </PopScale>
      <Icon name={icon} color="primary" />
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { paddingHorizontal: 0 },
    cells: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: spacing.xs },
    cell: { flex: 1, borderEndWidth: 1, borderColor: colors.border },
    goalCell: { flex: 1.2, alignItems: 'center' },
    percent: { marginBottom: 11 },
    goalLabel: { position: 'absolute', top: 33, pointerEvents: 'none' },
    // Reversed, so that the texts come in the order in which the cell's name reads them.
    content: { flexDirection: 'column-reverse', alignItems: 'center', gap: 2 },
  });
