import { findAnime } from '../_shared/anilist.ts';
import { forAnime } from '../_shared/animeAnswers.ts';

/** AniList's score of an anime. */
Deno.serve(
  forAnime('rating', async (title) => {
    const anime = await findAnime(title);
    return {
      matched: anime !== null,
      average_score: anime?.averageScore ?? null,
      popularity: anime?.popularity ?? null,
      anilist_id: anime?.id ?? null,
      mal_id: anime?.idMal ?? null,
    };
  }),
);
