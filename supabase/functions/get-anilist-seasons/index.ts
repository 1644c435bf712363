import { findAnime, readStory, seasonsOf } from '../_shared/anilist.ts';
import { forAnime } from '../_shared/animeAnswers.ts';

/** The entries that AniList has for one series, in the order of airing. */
Deno.serve(
  forAnime('seasons', async (title) => {
    const anime = title.mediaType === 'tv' ? await findAnime(title) : null;
    const seasons = anime ? seasonsOf(await readStory(anime)) : [];
    return {
      matched: anime !== null,
      parts: seasons.map((season) => ({
        anilist_id: season.id,
        title: season.title.english ?? season.title.romaji ?? season.title.native,
        episodes: season.episodes,
        season_year: season.seasonYear ?? season.startDate.year,
        format: season.format,
      })),
    };
  }),
);
