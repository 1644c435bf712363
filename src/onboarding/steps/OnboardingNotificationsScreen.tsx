import { StyleSheet, View } from 'react-native';

import type { NotificationType } from '@/core/notifications/deliveryRules';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { requestNotificationPermission } from '@/notifications/notifications';
import {
  type SettingsFields,
  type SettingsProps,
  useNotificationSettings,
} from '@/notifications/settings/useNotificationSettings';
import { NoteBox, RowTexts } from '@/onboarding/frame/cards';
import { OnboardingFooter } from '@/onboarding/frame/OnboardingFooter';
import { StepPage, StepTitle } from '@/onboarding/frame/StepPage';
import { useOnboarding } from '@/onboarding/OnboardingProvider';
import { useOnboardingNavigation } from '@/onboarding/routes';
import { CheckMark } from '@/ui/controls/Checkbox';
import { PressableScale } from '@/ui/controls/PressableScale';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  getOnboardingNotificationSections,
  type OnboardingNotificationSection,
} from './onboardingLabels';

const isTypeOn = (settings: SettingsFields, type: NotificationType) =>
  settings[`${type}.in_app_enabled`] || settings[`${type}.push_enabled`];

const bothChannels = (type: NotificationType, isOn: boolean) => ({
  [`${type}.in_app_enabled`]: isOn,
  [`${type}.push_enabled`]: isOn,
});

/** Shows the member's real settings: every change is saved at once. */
export function OnboardingNotificationsScreen() {
  const { t } = useTranslation();
  const navigation = useOnboardingNavigation();
  const { setNotificationsSummary } = useOnboarding();
  const { settings, error, reload, change } = useNotificationSettings(
    'onboarding.errors.loadSettingsTitle',
    'onboarding.errors.saveTitle',
  );
  const sections = getOnboardingNotificationSections(t);

  const leave = useAction(
    async (asksPermission: boolean) => {
      const enabled = !!settings?.notifications_enabled;
      const types = sections.flatMap(({ rows }) => rows.map(({ type }) => type));
      const typesOn = types.filter((type) => enabled && isTypeOn(settings, type)).length;
      // Skipped before the settings have loaded, the step says nothing about them.
      setNotificationsSummary(settings ? { enabled, typesOn } : null);
      if (asksPermission && enabled) await requestNotificationPermission();
    },
    { onSuccess: () => navigation.navigate('OnboardingReady') },
  );

  return (
    <StepPage
      step={6}
      footer={
        <OnboardingFooter
          continueDisabled={!settings || leave.isBusy}
          onContinue={() => leave.run(true)}
          onSkip={() => leave.run(false)}
        />
      }
    >
      <StepTitle
        before={t('onboarding.notifications.titleBefore')}
        highlight={t('onboarding.notifications.titleHighlight')}
        subtitle={t('onboarding.notifications.subtitle')}
      />
      {settings ? (
        <>
          <MasterCard settings={settings} onChange={change} />
          {sections.map((section) => (
            <Section key={section.header} {...section} settings={settings} onChange={change} />
          ))}
          <NoteBox text={t('onboarding.notifications.noSpamNote')} />
        </>
      ) : error ? (
        <ErrorState message={t('onboarding.errors.loadSettingsTitle')} onRetry={reload} />
      ) : (
        [64, 64, 128].map((height, index) => (
          <Skeleton key={index} height={height} borderRadius={radius.md} />
        ))
      )}
    </StepPage>
  );
}

function MasterCard({ settings, onChange }: SettingsProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const title = t('onboarding.notifications.masterTitle');
  return (
    <Card style={[styles.row, settings.notifications_enabled && styles.enabled]}>
      <View style={[styles.iconBox, styles.masterIconBox]}>
        <Icon name="notifications" size={18} color="onPrimary" />
      </View>
      <RowTexts title={title} subtitle={t('onboarding.notifications.masterSubtitle')} />
      <ThemedSwitch
        accessibilityLabel={title}
        value={settings.notifications_enabled}
        onValueChange={(isOn) => onChange({ notifications_enabled: isOn })}
      />
    </Card>
  );
}

function Section(props: OnboardingNotificationSection & SettingsProps) {
  const { header, rows, settings, onChange } = props;
  const styles = useStyles(getStyles);
  const disabled = !settings.notifications_enabled;
  return (
    <View style={[styles.section, disabled && styles.disabled]}>
      <Text size={12} weight="800" color="gray" heading={2} style={styles.header}>
        {header}
      </Text>
      <Card divided>
        {rows.map(({ type, icon, title, subtitle }) => {
          const checked = isTypeOn(settings, type);
          return (
            <PressableScale
              key={type}
              accessibilityRole="checkbox"
              accessibilityState={{ checked, disabled }}
              disabled={disabled}
              haptic
              hitSlop={0}
              onPress={() => onChange(bothChannels(type, !checked))}
              style={styles.row}
            >
              <View style={styles.iconBox}>
                <Icon name={icon} size={18} color="primary" />
              </View>
              <RowTexts title={title} subtitle={subtitle} />
              <CheckMark checked={checked} size={26} />
            </PressableScale>
          );
        })}
      </Card>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
    enabled: { borderColor: colors.primary },
    iconBox: {
      width: 38,
      height: 38,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.sm,
      backgroundColor: colors.cardAlt,
    },
    masterIconBox: { backgroundColor: colors.primary },
    section: { gap: spacing.sm },
    disabled: { opacity: 0.4 },
    header: { letterSpacing: 1.4 },
  });
