import type { Translate } from '@/i18n/textKeys';

/** "Public · 3 videos". */
export function playlistMetaLine(t: Translate, isPublic: boolean, count: number): string {
  const visibility = t(isPublic ? 'playlists.public' : 'playlists.private');
  return `${visibility} · ${count} ${t('playlists.video', { count })}`;
}
