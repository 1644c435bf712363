import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';

type Question = {
  title: string;
  message?: string;
  confirmLabel: string;
  /** "Cancel" by default. */
  cancelLabel?: string;
  destructive?: boolean;
};

/** Asks before an action; resolves to whether the user confirmed. */
export function confirmAction(question: Question): Promise<boolean> {
  const { title, message, confirmLabel, cancelLabel, destructive } = question;
  return new Promise((resolve) => {
    showDialog(title, message, [
      {
        text: cancelLabel ?? translate('common.cancel'),
        style: 'cancel',
        onPress: () => resolve(false),
      },
      {
        text: confirmLabel,
        style: destructive ? 'destructive' : 'default',
        onPress: () => resolve(true),
      },
    ]);
  });
}
