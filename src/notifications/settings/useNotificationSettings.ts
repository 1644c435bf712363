import { errorMessage } from '@/core/errorMessage';
import { useFieldSave } from '@/core/useFieldSave';
import { useLoad } from '@/core/useLoad';
import { useTranslation } from '@/i18n/useTranslation';
import type {
  GeneralSettings,
  NotificationType,
  NotificationTypeSetting,
} from '@/notifications/deliveryRules';
import {
  getNotificationSettings,
  updateNotificationSettings,
  updateTypeSetting,
} from '@/notifications/notificationSettings';
import { showDialog } from '@/platform/dialog';

type Channel = keyof NotificationTypeSetting;

/** The settings as one flat record, so that each switch is saved and rolled back on its own. */
export type SettingsFields = GeneralSettings & Record<`${NotificationType}.${Channel}`, boolean>;

export type SettingsProps = {
  settings: SettingsFields;
  onChange: (patch: Partial<SettingsFields>) => void;
};

async function loadFields(): Promise<SettingsFields> {
  const { types, ...general } = await getNotificationSettings();
  const switches = Object.entries(types).flatMap(([type, setting]) =>
    Object.entries(setting ?? {}).map(([channel, isOn]) => [`${type}.${channel}`, isOn]),
  );
  return { ...general, ...Object.fromEntries(switches) };
}

async function saveFields(patch: Partial<SettingsFields>): Promise<void> {
  for (const [field, value] of Object.entries(patch)) {
    const [type, channel] = field.split('.') as [NotificationType, Channel?];
    if (channel) await updateTypeSetting(type, { [channel]: value });
    else await updateNotificationSettings({ [field]: value });
  }
}

export function useNotificationSettings() {
  const { t, language } = useTranslation();
  const load = useLoad(loadFields, {
    tag: '[notifications] settings load failed:',
    key: language,
    onError: (error) =>
      showDialog(t('settings.notifications.errors.loadTitle'), errorMessage(error)),
  });
  const change = useFieldSave(load, saveFields, {
    tag: '[notifications] settings save failed:',
    onError: (message) => showDialog(t('settings.notifications.errors.saveTitle'), message),
  });
  return { settings: load.data, error: load.error, reload: load.reload, change };
}
