import { fetchTmdb, tmdbDeadline } from '../_shared/tmdb.ts';

const TEXTS = ['overview', 'biography'] as const;

type Texts = { id?: number } & { [Name in (typeof TEXTS)[number]]?: string };
/** Of a title, an episode, a person or a season, whose texts are those of its episodes. */
type Details = Texts & { episodes?: Texts[] };

/** What pages show texts of. The same title is also requested alone, for its other facts. */
const WITH_TEXTS = /^\/((movie|tv)\/\d+\?.*append_to_response|tv\/\d+\/season\/|person\/\d+\?)/;

const textsOf = (details: Details): Texts[] => details.episodes ?? [details];

async function readEnglish(path: string, deadline: number): Promise<Texts[]> {
  try {
    const [place] = path.split('?');
    const response = await fetchTmdb(`${place}?language=en-US`, deadline);
    if (response?.ok) return textsOf(await response.json());
  } catch (error) {
    console.warn('[tmdb-proxy] English texts:', error);
  }
  return [];
}

/** Fills in the texts that TMDB leaves empty for want of a translation. */
export async function fillFromEnglish(path: string, details: Details, deadline = tmdbDeadline()) {
  if (!WITH_TEXTS.test(path) || !/[?&]language=(?!en)/.test(path)) return;
  const empty = textsOf(details).filter((texts) => TEXTS.some((name) => texts[name] === ''));
  const english = empty.length > 0 ? await readEnglish(path, deadline) : [];
  for (const texts of empty) {
    const source = english.find(({ id }) => id === texts.id);
    for (const name of TEXTS) if (source?.[name]) texts[name] ||= source[name];
  }
}
