import { parsedRecordOf, trimmedTextOrNull } from '@/core/values/jsonValues';
import { localizedActivitySectionLabel } from '@/i18n/dateLabels';
import type { Translate } from '@/i18n/textKeys';
import type { NotificationRecord } from '@/notifications/inbox';

/** The texts of a "what did you think?" entry in the user's language, else its own. */
export function localizedWatchFeedback(
  t: Translate,
  row: Pick<NotificationRecord, 'title' | 'body' | 'payload'>,
) {
  const payload = parsedRecordOf(row.payload);
  const title = trimmedTextOrNull(payload.title);
  const code = trimmedTextOrNull(payload.episode_code);
  if (!title) return { title: row.title ?? '', body: row.body ?? '' };
  return {
    title: code
      ? t('notifications.watchFeedback.titleEpisode', { title, code })
      : t('notifications.watchFeedback.titleFilm', { title }),
    body: t('notifications.watchFeedback.body'),
  };
}

/** Groups neighbouring entries under their day's label. */
export function groupIntoSections(rows: NotificationRecord[], t: Translate, today: Date) {
  const sections: { title: string; data: NotificationRecord[] }[] = [];
  for (const row of rows) {
    const title = localizedActivitySectionLabel(t, row.created_at, today);
    const last = sections.at(-1);
    if (last?.title === title) last.data.push(row);
    else sections.push({ title, data: [row] });
  }
  return sections;
}
