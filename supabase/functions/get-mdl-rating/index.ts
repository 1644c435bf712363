import { searchMatch } from '../_shared/matching.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';
import { readSource } from '../_shared/sources.ts';
import { ANIMATION_GENRE, titleFacts } from '../_shared/titles.ts';

type Drama = {
  id: number;
  slug: string | null;
  title: string | null;
  original_title: string | null;
  year: number | null;
  rating: number | null;
  votes: number | null;
  watchers: number | null;
};

/** MyDramaList's score of an Asian drama. */
Deno.serve(
  forMembers(async (body) => {
    const { mediaType, names, genres } = titleFacts(body);
    const skipped = genres.includes(ANIMATION_GENRE);
    const drama = skipped
      ? null
      : await searchMatch(
          names,
          (title) => searchDramas(title, mediaType),
          (found) => ({ titles: [found.original_title, found.title], year: found.year }),
        );
    return jsonResponse({
      matched: drama !== null,
      skipped,
      rating: drama?.rating ?? null,
      votes: drama?.votes ?? null,
      watchers: drama?.watchers ?? null,
      mdl_id: drama?.id ?? null,
      slug: drama?.slug ?? null,
      error: null,
    });
  }),
);

async function searchDramas(title: string, type: string): Promise<Drama[]> {
  const source = Deno.env.get('MYDRAMALIST_URL');
  if (!source) return [];
  const found = await readSource<{ results: Drama[] }>(
    `${source}/search?${new URLSearchParams({ title, type })}`,
    { key: Deno.env.get('MYDRAMALIST_KEY') },
  );
  return found?.results ?? [];
}
