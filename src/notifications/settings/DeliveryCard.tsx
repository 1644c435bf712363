import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { getNotificationDeliveryTypes } from './deliveryTypes';
import { SettingRow } from './SettingRow';
import type { SettingsFields, SettingsProps } from './useNotificationSettings';

const COLUMNS = [
  { channel: 'in_app_enabled', text: 'settings.notifications.matrix.inApp' },
  { channel: 'push_enabled', text: 'settings.notifications.matrix.push' },
] as const;

/** An in-app and a push switch for each type. */
export function DeliveryCard({ settings, onChange }: SettingsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const change = (field: keyof SettingsFields, isOn: boolean) => onChange({ [field]: isOn });
  return (
    <Card divided>
      <View style={[styles.head, { backgroundColor: colors.cardAlt }]}>
        {COLUMNS.map(({ channel, text }) => (
          <View key={channel} style={styles.column}>
            <Text variant="caption" weight="800" align="center">
              {t(text)}
            </Text>
            <Text size={10} color="gray" align="center">
              {t(`${text}Hint`)}
            </Text>
          </View>
        ))}
      </View>
      {getNotificationDeliveryTypes(t, colors).map(({ type, ...row }) => (
        <SettingRow
          key={type}
          {...row}
          control={
            <View style={styles.switches}>
              {COLUMNS.map(({ channel, text }) => (
                <View key={channel} style={styles.column}>
                  <ThemedSwitch
                    accessibilityLabel={`${row.title}, ${t(text)}`}
                    value={settings[`${type}.${channel}`]}
                    onValueChange={(isOn) => change(`${type}.${channel}`, isOn)}
                    disabled={!settings.notifications_enabled}
                  />
                </View>
              ))}
            </View>
          }
        />
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    paddingVertical: spacing.sm,
    paddingEnd: spacing.xs,
  },
  switches: { flexDirection: 'row', marginHorizontal: -spacing.sm },
  column: { width: 62, alignItems: 'center' },
});
