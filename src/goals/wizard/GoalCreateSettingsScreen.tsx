import { CommonActions, type NavigationState, useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { captureUser } from '@/core/account/userChange';
import { useRouteParams } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { buildDraft } from '@/goals/drafts';
import { createGoal, saveEditedGoal } from '@/goals/goalEditing';
import { localizedWeekStartOptions } from '@/goals/goalTexts';
import type { GoalDraft, GoalSettings } from '@/goals/goalTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { requestNotificationPermission } from '@/notifications/notifications';
import { showDialog } from '@/platform/dialog';
import { GoalSegmentedControl } from '@/ui/controls/GoalSegmentedControl';
import { SwitchRow } from '@/ui/controls/SwitchRow';
import { Card } from '@/ui/list/Card';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { spacing } from '@/ui/theme/theme';

import { type WizardParams, WizardStep } from './WizardStep';

declare global {
  interface RouteParams {
    GoalCreateSettings: WizardParams;
  }
}

const REMINDER_SWITCHES = [
  ['midweek', 'goals.settings.midweekReminder'],
  ['lastDay', 'goals.settings.lastDayReminder'],
  ['celebration', 'goals.settings.celebrationToggle'],
] as const;

function settingsOf({ notifications, ...draft }: GoalDraft): GoalSettings {
  return {
    weekStartsOn: draft.weekStartsOn ?? 'monday',
    autoCarryOver: draft.autoCarryOver ?? true,
    notifications: Object.fromEntries(
      REMINDER_SWITCHES.map(([key]) => [key, notifications?.[key] !== false]),
    ),
    difficulty: draft.difficulty ?? 'normal',
  };
}

/** Resolves with whether the same user is still signed in. */
async function saveGoal(
  goal: GoalDraft & GoalSettings,
  { editing, goal: opened }: NonNullable<WizardParams>,
): Promise<boolean> {
  const isSameUser = captureUser();
  // A refusal changes nothing: the permission can be granted later.
  if (Object.values(goal.notifications).includes(true)) await requestNotificationPermission();
  if (isSameUser()) await (editing ? saveEditedGoal(goal, opened) : createGoal(goal));
  return isSameUser();
}

/** Leaves the goal over the profile, so that Back does not return to the wizard. */
function resetToGoalHome({ routes }: NavigationState) {
  const key = routes.find(({ name }) => name === 'ProfileHome')?.key;
  return CommonActions.reset({
    index: 1,
    routes: [{ name: 'ProfileHome', key }, { name: 'GoalHome' }],
  });
}

export function GoalCreateSettingsScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const params = useRouteParams('GoalCreateSettings');
  const draft = params?.draft ?? buildDraft({ type: 'episodes' });
  const editing = params?.editing ?? false;
  const [settings, setSettings] = useState(() => settingsOf(draft));
  const change = (patch: Partial<GoalSettings>) => setSettings({ ...settings, ...patch });

  async function saveAndLeave() {
    if (!(await saveGoal({ ...draft, ...settings }, params ?? {}))) return;
    // Also after Back to an earlier step, from where the goal could be created a second time.
    const isInWizard = navigation.getState()?.routes.some(({ name }) => name === 'CreateGoalType');
    if (isInWizard) navigation.dispatch(resetToGoalHome);
  }

  const save = useAction(saveAndLeave, {
    tag: '[goals] saving the goal failed:',
    onError: (message) =>
      showDialog(
        t(editing ? 'goals.settings.saveFailedTitle' : 'goals.settings.createFailedTitle'),
        message || t('goals.common.tryAgain'),
      ),
  });
  const label = t(editing ? 'goals.common.saveChanges' : 'goals.common.createGoal');

  return (
    <WizardStep
      step={3}
      editing={editing}
      title={t('goals.settings.stepTitle')}
      button={{
        label: save.isBusy ? t('goals.common.saving') : label,
        disabled: save.isBusy,
        onPress: () => void save.run(),
      }}
    >
      <View>
        <SectionHeader title={t('goals.settings.weekStartsOn')} />
        <GoalSegmentedControl
          label={t('goals.settings.weekStartsOn')}
          options={localizedWeekStartOptions(t)}
          value={settings.weekStartsOn}
          onChange={(weekStartsOn) => change({ weekStartsOn })}
        />
      </View>
      <View>
        <SectionHeader title={t('goals.settings.autoCarryOver')} />
        <Card divided>
          <SwitchRow
            label={t('goals.settings.carryOverToggle')}
            value={settings.autoCarryOver}
            onChange={(autoCarryOver) => change({ autoCarryOver })}
            style={styles.toggle}
          />
        </Card>
      </View>
      <View>
        <SectionHeader title={t('goals.settings.notifications')} />
        <Card divided>
          {REMINDER_SWITCHES.map(([key, text]) => (
            <SwitchRow
              key={key}
              label={t(text)}
              value={!!settings.notifications[key]}
              onChange={(isOn) =>
                change({ notifications: { ...settings.notifications, [key]: isOn } })
              }
              style={styles.toggle}
            />
          ))}
        </Card>
      </View>
    </WizardStep>
  );
}

const styles = StyleSheet.create({ toggle: { minHeight: 56, paddingHorizontal: spacing.lg } });
