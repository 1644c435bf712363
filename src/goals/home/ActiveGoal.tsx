import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { usePresentTime } from '@/core/hooks/usePresentTime';
import { MINUTE_MS } from '@/core/values/calendarDay';
import {
  activityOfWeek,
  amountText,
  goalProgress,
  isGoalComplete,
  percentText,
  shareOf,
  weekdayOf,
} from '@/goals/goalProgress';
import {
  formatSeasonEpisode,
  localizedEncouragementCopy,
  localizedGoalDayLabels,
  localizedGoalDayNames,
  localizedGoalTypeTitle,
  localizedGoalTypeUnit,
  localizedSubGoalLabel,
} from '@/goals/goalTexts';
import { GoalTitleRow } from '@/goals/GoalTitleRow';
import {
  getSpecificMovieList,
  getSpecificShowList,
  specificShowUsesPerShowTargets,
} from '@/goals/goalTitles';
import type { GoalShowEntry, WeeklyGoal } from '@/goals/goalTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { OptionRow } from '@/ui/controls/OptionRow';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { IconTile } from '@/ui/pictures/IconTile';
import { StatRing } from '@/ui/rings/StatRing';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { MiniBarChart } from './MiniBarChart';

type Props = { goal: WeeklyGoal };

export function ActiveGoal({ goal }: Props) {
  const isMixed = goal.type === 'mixed';
  return (
    <ScrollPage contentContainerStyle={styles.page}>
      {!isMixed && <ProgressRing goal={goal} />}
      <SelectedTitles goal={goal} />
      {isMixed ? <MixedActive goal={goal} /> : <WeekCard goal={goal} />}
      <ActionRows goal={goal} />
    </ScrollPage>
  );
}

function ProgressRing({ goal }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { pct, current, target, percentLabel } = goalProgress(goal);
  return (
    <View accessible style={styles.ring}>
      <StatRing
        progress={pct}
        size={180}
        strokeWidth={12}
        color={colors.primary}
        trackColor={colors.border}
      >
        <Text variant="title" size={38} latin>
          {percentLabel}
        </Text>
        <Text color="gray">{t('goals.common.progress')}</Text>
      </StatRing>
      <Text variant="title" size={20} style={styles.count}>
        {`${amountText(current)} / ${target} ${localizedGoalTypeUnit(t, goal.type)}`}
      </Text>
      <Text weight="700" color="primary">
        {localizedEncouragementCopy(t, pct)}
      </Text>
    </View>
  );
}

function WeekCard({ goal }: Props) {
  const { t } = useTranslation();
  const now = new Date(usePresentTime(MINUTE_MS));
  const activity = activityOfWeek(goal, now);
  const names = localizedGoalDayNames(t);
  const data = localizedGoalDayLabels(t).map((label, day) => ({
    label,
    name: names[day]!,
    value: activity[day] ?? 0,
  }));
  return (
    <Card>
      <SectionHeader title={t('goals.home.thisWeek')} />
      <MiniBarChart data={data} height={72} activeIndex={weekdayOf(now)} />
    </Card>
  );
}

function MixedActive({ goal }: Props) {
  const { t } = useTranslation();
  const { pct, percentLabel } = goalProgress(goal);
  return (
    <>
      <View>
        <SectionHeader title={t('goals.home.subGoalsThisWeek')} />
        <Card divided>
          {goal.subGoals?.map(({ id, current, target }, index) => (
            <View key={index} style={styles.subGoal}>
              <View accessible style={styles.line}>
                <Text size={14.5} weight="700">
                  {localizedSubGoalLabel(t, id, target)}
                </Text>
                <Text weight="700" color="gray" latin>
                  {percentText(shareOf(current, target))}
                </Text>
              </View>
              <ProgressBar progress={shareOf(current, target)} height={7} trackColor="cardAlt" />
            </View>
          ))}
        </Card>
      </View>
      <Card>
        <SectionHeader title={t('goals.home.overallProgress')}>
          <Text variant="title" size={26} latin>
            {percentLabel}
          </Text>
        </SectionHeader>
        <ProgressBar progress={pct} height={10} trackColor="cardAlt" />
      </Card>
    </>
  );
}

function titlesOf(goal: WeeklyGoal): GoalShowEntry[] {
  if (goal.type === 'specific_show') return getSpecificShowList(goal);
  if (goal.type === 'specific_movie') return getSpecificMovieList(goal);
  return goal.type === 'mixed' ? [...(goal.mixedMovies ?? []), ...(goal.mixedShows ?? [])] : [];
}

function SelectedTitles({ goal }: Props) {
  const { t } = useTranslation();
  const titles = titlesOf(goal);
  if (!titles.length) return null;
  const { type, from, to } = goal;
  const isShowGoal = type === 'specific_show';
  const progressOf = ({ current = 0, episodeTarget: target }: GoalShowEntry) =>
    isShowGoal && target ? t('goals.home.showEpisodeProgress', { current, target }) : undefined;
  return (
    <View>
      <SectionHeader
        title={type === 'mixed' ? t('goals.home.selectedTitles') : localizedGoalTypeTitle(t, type)}
      />
      <Card divided>
        {titles.map((title, index) => (
          <GoalTitleRow key={index} title={title} caption={progressOf(title)} />
        ))}
        {isShowGoal && from && to && !specificShowUsesPerShowTargets(goal) && (
          <Text weight="700" color="primary" style={styles.range}>
            {t('goals.common.range', {
              from: formatSeasonEpisode(from),
              to: formatSeasonEpisode(to),
            })}
          </Text>
        )}
      </Card>
    </View>
  );
}

function ActionRows({ goal }: Props) {
  const { t } = useTranslation();
  const { navigate } = useNavigation();
  const row = (icon: IconName, label: string, onPress: () => void) => (
    <OptionRow
      label={label}
      accessibilityLabel={label}
      leading={<IconTile icon={icon} size={34} iconSize={19} round />}
      chevron
      onPress={onPress}
      style={styles.action}
    />
  );
  const isComplete = isGoalComplete(goal);
  return (
    <Card divided>
      {isComplete
        ? row('add-circle-outline', t('goals.common.newGoal'), () => navigate('CreateGoalType'))
        : row('add-circle-outline', t('goals.common.addProgress'), () =>
            navigate('AddGoalProgress'),
          )}
      {!isComplete &&
        row('create-outline', t('goals.common.editGoal'), () =>
          navigate('CreateGoalType', { editing: true, goal }),
        )}
      {row('time-outline', t('goals.common.goalHistory'), () => navigate('GoalHistory'))}
    </Card>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg },
  ring: { alignItems: 'center', gap: spacing.xs, paddingVertical: spacing.sm },
  count: { marginTop: spacing.md },
  subGoal: { gap: spacing.sm, padding: spacing.lg },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  range: { padding: spacing.md },
  action: { minHeight: 58 },
});
