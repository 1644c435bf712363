import type { Translate } from '@/i18n/textKeys';

import type { UserFeedback } from './feedback';

export function categoryLabel(t: Translate, feedback: UserFeedback | null): string {
  return t(feedback?.category === 'suggestion' ? 'feedback.suggestion' : 'feedback.bug');
}

export function authorLabel(t: Translate, feedback: UserFeedback | null): string {
  const author = feedback?.author;
  if (author?.username) return `@${author.username}`;
  return author?.display_name || t('feedback.anonymousUser');
}

/** A status with each word capitalised. */
export function statusLabel(status: string): string {
  return status.replace(/(^|\s)\S/g, (start) => start.toUpperCase());
}
