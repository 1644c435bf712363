import { fetchTmdb, tmdbDeadline } from './tmdb.ts';

const TEXTS = ['overview', 'biography'] as const;

type Texts = { id?: number; name?: string } & { [Name in (typeof TEXTS)[number]]?: string };
/** Of a title, an episode, a person or a season, whose texts are those of its episodes. */
type Details = Texts & { episodes?: Texts[] };
type Title = { id: number; original_language: string } & {
  [Name in 'title' | 'name' | 'original_title' | 'original_name']?: string;
};

/** What pages show texts of. The same title is also requested alone, for its other facts. */
const WITH_TEXTS = /^\/((movie|tv)\/\d+\?.*append_to_response|tv\/\d+\/season\/|person\/\d+\?)/;

/** The appended parts that name other titles. */
const WITH_TITLES = ['recommendations', 'combined_credits'];

/** What TMDB names an episode for want of a translation: "episode 3". */
export const PLACEHOLDER = /^(قسمت|episode)\s*[\d۰-۹]+$/i;

const textsOf = (details: Details): Texts[] => details.episodes ?? [details];

/** Every title in a response: the one asked for, or those of a list, a collection or a person. */
function titlesIn(part: unknown): Title[] {
  if (typeof part !== 'object' || part === null) return [];
  const own = 'original_language' in part ? [part as Title] : [];
  const others = Object.entries(part).filter(([name]) => name !== 'known_for');
  return [...own, ...others.flatMap(([, value]) => titlesIn(value))];
}

const keyOf = (title: Title) => `${title.title === undefined ? 'tv' : 'movie'}:${title.id}`;

/** For want of a translation, TMDB names a title in its original language: a Korean series in Korean. */
const hasForeignName = (title: Title) =>
  !['en', 'fa'].includes(title.original_language) &&
  (title.title ?? title.name) === (title.original_title ?? title.original_name);

function englishPath(path: string): string {
  const [place, query] = path.split('?');
  const asked = new URLSearchParams(query);
  const parts = asked.get('append_to_response')?.split(',') ?? [];
  const needed = parts.filter((part) => WITH_TITLES.includes(part));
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
  return {};
}

/** Fills in the texts that TMDB leaves empty for want of a translation, and the names of titles and episodes. */
export async function fillFromEnglish(path: string, details: Details, deadline = tmdbDeadline()) {
  if (!/[?&]language=(?!en)/.test(path)) return;
  const isEmpty = (texts: Texts) =>
    TEXTS.some((name) => texts[name] === '') || PLACEHOLDER.test(texts.name ?? '');
  const empty = WITH_TEXTS.test(path) ? textsOf(details).filter(isEmpty) : [];
  const foreign = titlesIn(details).filter(hasForeignName);
  if (empty.length + foreign.length === 0) return;

  const english = await readEnglish(path, deadline);
  const named = new Map(titlesIn(english).map((title) => [keyOf(title), title]));
  for (const title of foreign) {
    const { title: film, name: series } = named.get(keyOf(title)) ?? {};
    Object.assign(title, film && { title: film }, series && { name: series });
  }
  for (const texts of empty) {
    const source = textsOf(english).find(({ id }) => id === texts.id);
    for (const name of TEXTS) if (source?.[name]) texts[name] ||= source[name];
    const isNamed = source?.name && !PLACEHOLDER.test(source.name);
    if (isNamed && PLACEHOLDER.test(texts.name ?? '')) texts.name = source.name;
  }
}
