import { findAnime } from '../_shared/anilist.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';
import { isNoAnime, titleFacts } from '../_shared/titles.ts';

/** AniList's score of an anime. */
Deno.serve(
  forMembers(async (body) => {
    const title = titleFacts(body);
    const skipped = isNoAnime(title);
    const anime = skipped ? null : await findAnime(title);
    return jsonResponse({
      matched: anime !== null,
      skipped,
      average_score: anime?.averageScore ?? null,
      popularity: anime?.popularity ?? null,
      anilist_id: anime?.id ?? null,
      mal_id: anime?.idMal ?? null,
      error: null,
    });
  }),
);
