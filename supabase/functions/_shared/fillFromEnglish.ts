import { fetchTmdb, tmdbDeadline } from './tmdb.ts';

const TEXTS = ['overview', 'biography'] as const;

type Field = (typeof TEXTS)[number] | 'title' | 'name' | 'original_title' | 'original_name';
/** A title, season, episode or person. */
type Entry = { id?: number; original_language?: string } & { [Name in Field]?: string };
/** A season shows the texts of its episodes, everything else its own. */
type Details = Entry & { episodes?: Entry[]; runtime?: number | null };

/** Fields that tell films, episodes, seasons, series and people apart: TMDB's ids are unique only within a kind. */
const KINDS = [
  'original_title',
  'episode_number',
  'season_number',
  'original_language',
  'known_for_department',
];

const kindOf = (entry: object) => KINDS.find((field) => field in entry);
const keyOf = (entry: Entry) => `${kindOf(entry)}:${entry.id}`;

/**
 * Pages with texts, and lists. Hardly any is wholly translated, so both languages are requested at once. A plain record
 * needs English only for a foreign name, or a film's length.
 */
const MOSTLY_UNTRANSLATED =
  /^\/((movie|tv)\/(\d+\?.*credits|\d+\/season\/|[a-z_]+\?)|person\/|discover\/)/;

/** The appended parts that name people or other titles. */
const WITH_NAMES = ['credits', 'aggregate_credits', 'combined_credits', 'recommendations'];

/**
 * Without an English response by then, the other one is sent as it is. TMDB can take 4 seconds, and
 * the app stores the names that it gets, Korean ones too.
 */
const MAX_WAIT_MS = 5000;

/** What TMDB names a season or an episode for want of a translation: "episode 3". */
export const PLACEHOLDER = /^(فصل|قسمت|season|episode)\s*[\d۰-۹]+$/i;

/** English names of titles and people that have no other. The same ones are read again and again, by all members. */
const names = new Map<string, string>();

/** The titles, seasons, episodes and people in a part of a response. */
function entriesIn(part: unknown): Entry[] {
  if (typeof part !== 'object' || part === null) return [];
  const inner = Object.entries(part).filter(([name]) => name !== 'known_for');
  return [...(kindOf(part) ? [part] : []), ...inner.flatMap(([, value]) => entriesIn(value))];
}

const nameField = (title: Entry) => ('original_title' in title ? 'title' : 'name');

/** Neither Latin nor Persian, nor common to all scripts, as the ʻ of "Hawaiʻi". */
const FOREIGN_LETTER = /[^\P{L}\p{Script=Latin}\p{Script=Arabic}\p{Script=Common}]/u;

/**
 * For want of a translation, TMDB names a title in its original language: a Korean series in Korean, and its actors
 * too. Of people, only the letters tell the language.
 */
export function hasForeignName(entry: Entry): boolean {
  const field = nameField(entry);
  const { [field]: name = '', original_language: language } = entry;
  if (!language) return FOREIGN_LETTER.test(name);
  return !['en', 'fa'].includes(language) && name === entry[`original_${field}`];
}

function englishPath(path: string): string {
  const [place, query] = path.split('?');
  const asked = new URLSearchParams(query);
  const parts = asked.get('append_to_response')?.split(',') ?? [];
  const needed = parts.filter((part) => WITH_NAMES.includes(part));
  asked.delete('append_to_response');
  if (needed.length > 0) asked.set('append_to_response', needed.join(','));
  asked.set('language', 'en-US');
  return `${place}?${asked}`;
}

async function readEnglish(path: string, deadline: number): Promise<Details> {
  try {
    const response = await fetchTmdb(englishPath(path), deadline);
    if (response?.ok) return await response.json();
  } catch (error) {
    console.warn('[tmdb-proxy] English texts:', error);
  }
  return UNREAD;
}

/** In place of an English response that couldn't be read. */
const UNREAD: Details = {};

/**
 * Fills in the names and texts that TMDB's response for a path lacks for want of a translation. To be called before the
 * request for that response, with which the returned function is called. That tells whether English could be read.
 */
export function fillFromEnglish(path: string, deadline = tmdbDeadline()) {
  if (!/[?&]language=(?!en)/.test(path)) return async () => true;
  const read = () => readEnglish(path, Math.min(deadline, Date.now() + MAX_WAIT_MS));
  const requested = MOSTLY_UNTRANSLATED.test(path) && read();

  return async (details: Details): Promise<boolean> => {
    const entries = entriesIn(details);
    const foreign = entries.filter(hasForeignName);
    if (names.size >= 50_000) names.clear();
    // A film's translation has a length of its own, mostly 0.
    const lacksLength = details.runtime === 0;
    const lacksName = foreign.some((title) => !names.has(keyOf(title)));
    const english = (await requested) || (lacksLength || lacksName ? await read() : {});
    if (lacksLength) details.runtime = english.runtime ?? 0;
    const sources = new Map(entriesIn(english).map((entry) => [keyOf(entry), entry]));
    for (const title of foreign) {
      const field = nameField(title);
      const name = sources.get(keyOf(title))?.[field];
      if (name) names.set(keyOf(title), name);
      title[field] = names.get(keyOf(title)) ?? title[field];
    }
    for (const entry of entries) {
      const { name } = sources.get(keyOf(entry)) ?? {};
      if (!PLACEHOLDER.test(entry.name ?? '')) continue;
      if (name && !PLACEHOLDER.test(name)) entry.name = name;
      // Beside a series, the app would prefer it to the name that it has from the season.
      else if (!details.episodes) entry.name = '';
    }
    for (const shown of details.episodes ?? [details]) {
      const source = shown === details ? english : sources.get(keyOf(shown));
      for (const text of TEXTS) if (shown[text] === '') shown[text] = source?.[text] ?? '';
    }
    return english !== UNREAD;
  };
}
