import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { spacing } from '@/ui/theme/theme';

import { DeliveryCard } from './DeliveryCard';
import { QuietHoursCard } from './QuietHoursCard';
import { SettingRow } from './SettingRow';
import { type SettingsProps, useNotificationSettings } from './useNotificationSettings';

export function NotificationSettingsScreen() {
  const { t } = useTranslation();
  const { settings, error, reload, change } = useNotificationSettings();
  return (
    <Screen>
      <ScreenHeader title={t('settings.notifications.title')} centered />
      {settings ? (
        <Settings settings={settings} onChange={change} />
      ) : error ? (
        <ErrorState message={t('settings.notifications.errors.loadTitle')} onRetry={reload} />
      ) : (
        <Spinner fill />
      )}
    </Screen>
  );
}

function Settings({ settings, onChange }: SettingsProps) {
  const { t } = useTranslation();
  const isOn = settings.notifications_enabled;
  const section = { style: styles.section, titleStyle: styles.sectionTitle };
  return (
    <ScrollPage showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
      <Card divided>
        <SettingRow
          icon="notifications"
          tint="primary"
          title={t('settings.notifications.title')}
          subtitle={t('settings.notifications.masterSubtitle')}
          control={
            <ThemedSwitch
              accessibilityLabel={t('settings.notifications.title')}
              value={isOn}
              onValueChange={(notifications_enabled) => onChange({ notifications_enabled })}
            />
          }
        />
      </Card>
      <View style={!isOn && styles.locked}>
        <SectionHeader
          {...section}
          title={t('settings.notifications.sections.delivery')}
          subtitle={t('settings.notifications.sections.deliverySubtitle')}
        />
        <DeliveryCard settings={settings} onChange={onChange} />
        <SectionHeader
          {...section}
          title={t('settings.notifications.sections.quietHours')}
          subtitle={t('settings.notifications.sections.quietHoursSubtitle')}
        />
        <QuietHoursCard settings={settings} onChange={onChange} />
        <SectionHeader {...section} title={t('settings.notifications.sections.app')} />
        <Card divided>
          <SettingRow
            tint="accent"
            title={t('settings.notifications.badge.title')}
            subtitle={t('settings.notifications.badge.subtitle')}
            control={
              <ThemedSwitch
                accessibilityLabel={t('settings.notifications.badge.title')}
                value={settings.badge_enabled}
                onValueChange={(badge_enabled) => onChange({ badge_enabled })}
                disabled={!isOn}
              />
            }
          />
        </Card>
      </View>
    </ScrollPage>
  );
}

const styles = StyleSheet.create({
  page: { paddingTop: spacing.sm },
  locked: { opacity: 0.4, pointerEvents: 'none' },
  section: { marginTop: spacing.xl, marginBottom: spacing.sm },
  sectionTitle: { fontSize: 12.5, letterSpacing: 0.6 },
});
