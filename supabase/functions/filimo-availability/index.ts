import { searchMatch } from '../_shared/matching.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';
import { readSource } from '../_shared/sources.ts';

type Offer = {
  title: string | null;
  title_en: string | null;
  type: string;
  year: number | null;
  url: string | null;
};

/** Whether the Iranian streaming service Filimo shows a title, and where. */
Deno.serve(
  forMembers(async (body) => {
    const type = body.media_type === 'movie' ? 'movie' : 'tv';
    const wanted = { titles: [String(body.title ?? '')], year: Number(body.year) || null };
    const offer = await searchMatch(
      wanted,
      async (title) => (await searchOffers(title)).filter((found) => found.type === type),
      (found) => ({ titles: [found.title, found.title_en], year: found.year }),
    );
    return jsonResponse({ available: offer !== null, filimo_url: offer?.url ?? null });
  }),
);

async function searchOffers(title: string): Promise<Offer[]> {
  const source = Deno.env.get('FILIMO_URL');
  if (!source) return [];
  const address = `${source}/search?${new URLSearchParams({ title })}`;
  return (await readSource<{ results: Offer[] }>(address))?.results ?? [];
}
