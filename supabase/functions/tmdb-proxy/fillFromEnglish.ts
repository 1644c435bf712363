import { fetchTmdb, tmdbDeadline } from '../_shared/tmdb.ts';

const TEXTS = ['overview', 'biography'] as const;

type Texts = { id?: number } & { [Name in (typeof TEXTS)[number]]?: string };
type Names = { [Name in 'title' | 'name' | 'original_title' | 'original_name']?: string };
/** Of a title, an episode, a person or a season, whose texts are those of its episodes. */
type Details = Texts & Names & { original_language?: string; episodes?: (Texts & Names)[] };

/** What pages show texts of. The same title is also requested alone, for its other facts. */
const WITH_TEXTS = /^\/((movie|tv)\/\d+\?.*append_to_response|tv\/\d+\/season\/|person\/\d+\?)/;

const TITLE = /^\/(movie|tv)\/\d+\?/;

/** What TMDB names an episode for want of a translation: "episode 3". */
const PLACEHOLDER = /^(قسمت|episode)\s*[\d۰-۹]+$/i;

const textsOf = (details: Details): (Texts & Names)[] => details.episodes ?? [details];

/** For want of a translation, TMDB names a title in its original language: a Korean series in Korean. */
const hasForeignName = (details: Details) =>
  !['en', 'fa'].includes(details.original_language ?? 'en') &&
  (details.title ?? details.name) === (details.original_title ?? details.original_name);

async function readEnglish(path: string, deadline: number): Promise<(Texts & Names)[]> {
  try {
    const [place] = path.split('?');
    const response = await fetchTmdb(`${place}?language=en-US`, deadline);
    if (response?.ok) return textsOf(await response.json());
  } catch (error) {
    console.warn('[tmdb-proxy] English texts:', error);
  }
  return [];
}

/** Fills in the texts that TMDB leaves empty for want of a translation, and the names of titles and episodes. */
export async function fillFromEnglish(path: string, details: Details, deadline = tmdbDeadline()) {
  if (!/[?&]language=(?!en)/.test(path)) return;
  const isEmpty = (texts: Texts & Names) =>
    TEXTS.some((name) => texts[name] === '') || PLACEHOLDER.test(texts.name ?? '');
  const empty = WITH_TEXTS.test(path) ? textsOf(details).filter(isEmpty) : [];
  const isForeign = TITLE.test(path) && hasForeignName(details);
  const english = empty.length > 0 || isForeign ? await readEnglish(path, deadline) : [];
  if (isForeign && english[0]?.title) details.title = english[0].title;
  if (isForeign && english[0]?.name) details.name = english[0].name;
  for (const texts of empty) {
    const source = english.find(({ id }) => id === texts.id);
    for (const name of TEXTS) if (source?.[name]) texts[name] ||= source[name];
    const isNamed = source?.name && !PLACEHOLDER.test(source.name);
    if (isNamed && PLACEHOLDER.test(texts.name ?? '')) texts.name = source.name;
  }
}
