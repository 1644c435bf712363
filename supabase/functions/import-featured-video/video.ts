import { plain } from '../_shared/matching.ts';
import type { TmdbTitle } from '../_shared/tmdb.ts';

const YOUTUBE_HOST = /^(?:(?:www|m|music)\.)?youtube(?:-nocookie)?\.com$/;

const CATEGORIES: [category: string, words: RegExp][] = [
  ['behind_scenes', /\bbehind[ -]the[ -]scenes\b/i],
  ['opening_scene', /\bopening scene\b/i],
  ['teaser', /\b(?:teaser|first look)\b/i],
  ['featurette', /\bfeaturette\b/i],
  ['clip', /\bclip\b/i],
  ['trailer', /\btrailer\b/i],
];

/** The key of the video that a YouTube link names; null for any other text. */
export function youtubeKey(link: unknown): string | null {
  const text = String(link).trim();
  const address = /^https?:\/\//i.test(text) ? text : `https://${text}`;
  if (!URL.canParse(address)) return null;
  const { hostname, pathname, searchParams } = new URL(address);
  let key: string | null | undefined;
  if (hostname === 'youtu.be') key = pathname.slice(1);
  else if (YOUTUBE_HOST.test(hostname)) {
    key = searchParams.get('v') ?? /^\/(?:embed|shorts|live)\/([^/]+)/.exec(pathname)?.[1];
  }
  return key && /^[\w-]{11}$/.test(key) ? key : null;
}

/** The seconds of an ISO-8601 duration such as PT2M14S. */
export function durationSeconds(duration: string | undefined): number | null {
  const [, hours = 0, minutes = 0, seconds = 0] =
    /^PT(?:(\d+)H)?(?:(\d+)M)?(?:(\d+)S)?$/.exec(duration ?? '') ?? [];
  return Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds) || null;
}

/** What stands before the kind of video: "Dune" in "Dune - Official Trailer". */
function nameIn(part: string): string {
  const kindAt = CATEGORIES.map(([, words]) => part.search(words)).filter((index) => index >= 0);
  const name = kindAt.length
    ? part.slice(0, Math.min(...kindAt)).replace(/(?:\b(?:official|final|new)\s+)+$/i, '')
    : part;
  return name
    .replace(/\bseason \d+\b/gi, '')
    .replace(/[\s:–—-]+$/, '')
    .trim();
}

/** What a video's title tells: the film or series, perhaps its year, and the kind of video. */
export function parseVideoTitle(title: string) {
  const [category = 'trailer'] = CATEGORIES.find(([, words]) => words.test(title)) ?? [];
  const year = Number(/[([](\d{4})[)\]]/.exec(title)?.[1]) || null;
  const parts = title.replace(/[([][^)\]]*[)\]]/g, ' ').split(/[|•]/);
  return { name: parts.map(nameIn).find(Boolean) ?? parts[0]!.trim(), year, category };
}

/** From 0 to 1: how much of the names is the same, less when the years differ. */
export function matchScore(wanted: { name: string; year: number | null }, hit: TmdbTitle): number {
  const own = plain(wanted.name);
  const overlaps = [hit.title, hit.name, hit.original_title, hit.original_name].map((name) => {
    const other = plain(name ?? '');
    if (!own || !other || !(other.includes(own) || own.includes(other))) return 0.2;
    return own === other
      ? 1
      : (0.8 * Math.min(own.length, other.length)) / Math.max(own.length, other.length);
  });
  const year = Number((hit.release_date || hit.first_air_date)?.slice(0, 4));
  // A new season's trailer carries a later year than its series.
  const isOtherYear = hit.media_type === 'movie' && Math.abs(year - (wanted.year ?? year)) > 1;
  return Math.round(Math.max(...overlaps) * (isOtherYear ? 60 : 100)) / 100;
}
