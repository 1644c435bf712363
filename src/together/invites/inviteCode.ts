import { plainInput } from '@/core/values/typedText';
import { translate } from '@/i18n/i18n';
import { copyText } from '@/platform/clipboard';
import { showDialog } from '@/platform/dialog';

/** Also finds the code in an invite's link, and in the message that shares it. */
export function normalizeInviteCode(text: string | null | undefined): string {
  const typed = plainInput(text ?? '').trim();
  const linked = /\/join\/([^\s/?#]+)/i.exec(typed)?.[1];
  return (linked ?? typed).toLowerCase();
}

/** Copies an invite's code or link. Without a clipboard it shows the text, so that it can be read. */
export function copyInvite(
  kind: 'inviteCode' | 'inviteLink',
  text: string,
  onCopied: () => void,
): void {
  copyText(text).then(onCopied, () => showDialog(translate(`together.group.alerts.${kind}`), text));
}
