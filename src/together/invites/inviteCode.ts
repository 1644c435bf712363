import { plainInput } from '@/core/values/typedText';
import { translate } from '@/i18n/i18n';
import { copyText } from '@/platform/clipboard';
import { showDialog } from '@/platform/dialog';

export function normalizeInviteCode(text: string | null | undefined): string {
  return plainInput(text ?? '')
    .trim()
    .toLowerCase();
}

/** Copies an invite's code or link. Without a clipboard it shows the text, so that it can be read. */
export function copyInvite(
  kind: 'inviteCode' | 'inviteLink',
  text: string,
  onCopied: () => void,
): void {
  copyText(text).then(onCopied, () => showDialog(translate(`together.group.alerts.${kind}`), text));
}
