import { errorMessage } from '@/core/backend/errorMessage';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import type {
  GeneralSettings,
  NotificationType,
  NotificationTypeSetting,
} from '@/core/notifications/deliveryRules';
import {
  getNotificationSettings,
  updateNotificationSettings,
  updateTypeSetting,
} from '@/core/notifications/notificationSettings';
import { createFieldRecord, useFieldSave } from '@/core/writing/useFieldSave';
import type { TextKey } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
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

/** The channels of one type go out in one write, so that they are never saved by half. */
async function saveFields(patch: Partial<SettingsFields>): Promise<void> {
  const types = new Map<NotificationType, Partial<NotificationTypeSetting>>();
  for (const [field, value] of Object.entries(patch)) {
    const [type, channel] = field.split('.') as [NotificationType, Channel?];
    if (channel) types.set(type, { ...types.get(type), [channel]: value });
    else await updateNotificationSettings({ [field]: value });
  }
  for (const [type, channels] of types) await updateTypeSetting(type, channels);
}

const settings = createFieldRecord({ read: loadFields, save: saveFields });

/** The titles are those of the dialogs that report a failure. */
export function useNotificationSettings(
  loadTitle: TextKey = 'settings.notifications.errors.loadTitle',
  saveTitle: TextKey = 'settings.notifications.errors.saveTitle',
) {
  const { t, language } = useTranslation();
  const load = useFocusLoad(settings.read, {
    tag: '[notifications] settings load failed:',
    key: language,
    gate: {},
    keepPrevious: true,
    onError: (error) => showDialog(t(loadTitle), errorMessage(error)),
  });
  const change = useFieldSave(settings, load, {
    tag: '[notifications] settings save failed:',
    onError: (message) => showDialog(t(saveTitle), message),
  });
  return { settings: load.data, error: load.error, reload: load.reload, change };
}
