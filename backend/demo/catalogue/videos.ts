import { dayOf, instantOn } from './days.ts';
import { dateOf, type AnyTitle } from './lists.ts';

type Video = { key: string; name: string; type: string; publishedAt: string };

const KINDS = [
  { type: 'Trailer', name: 'Official Trailer' },
  { type: 'Teaser', name: 'Official Teaser' },
  { type: 'Featurette', name: 'Behind the Lamps' },
  { type: 'Clip', name: 'The First Five Minutes' },
];

/** The title's videos at YouTube: two, or four for the two titles with a shelf of their own. */
export function videosOf(title: AnyTitle, start: Date): Video[] {
  const count = title.label === 'S01' || title.label === 'F05' ? 4 : 2;
  const release = dateOf(title);
  const latest = dayOf(start) - 3;
  const released = release ? dayOf(new Date(release)) - 35 : latest;
  return KINDS.slice(0, count).map((kind, index) => ({
    ...kind,
    key: videoKey(title, index + 1),
    publishedAt: instantOn(Math.min(latest, released) - index * 6, '11:00'),
  }));
}

/** Eleven characters, like YouTube's keys. */
function videoKey(title: AnyTitle, number: number): string {
  const kind = title.mediaType === 'movie' ? 'f' : 's';
  return `v${kind}${String(title.id).padStart(7, '0')}-${number}`;
}

/** The title that one of our own video keys belongs to. */
export function titleOfVideo(key: string): { mediaType: 'movie' | 'tv'; id: number } | null {
  const [, kind, id] = /^v([fs])(\d{7})-\d$/.exec(key) ?? [];
  return id ? { mediaType: kind === 'f' ? 'movie' : 'tv', id: Number(id) } : null;
}
