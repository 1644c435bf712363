import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { shareText } from '@/platform/shareText';

/** Opens the share sheet; where there is none, says that the message was copied. */
export async function shareMessage(message: string): Promise<void> {
  if (await shareText(message)) showDialog(translate('common.copied'));
}
