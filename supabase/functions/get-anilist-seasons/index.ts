import { findAnime, readStory, seasonsOf } from '../_shared/anilist.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';
import { isNoAnime, titleFacts } from '../_shared/titles.ts';

/** The entries that AniList has for one series, in the order of airing. */
Deno.serve(
  forMembers(async (body) => {
    const title = titleFacts(body);
    const skipped = isNoAnime(title) || title.mediaType !== 'tv';
    const anime = skipped ? null : await findAnime(title);
    const seasons = anime ? seasonsOf(await readStory(anime)) : [];
    return jsonResponse({
      matched: anime !== null,
      skipped,
      error: null,
      parts: seasons.map((season) => ({
        anilist_id: season.id,
        title: season.title.english ?? season.title.romaji ?? season.title.native,
        episodes: season.episodes,
        season_year: season.seasonYear ?? season.startDate.year,
        format: season.format,
      })),
    });
  }),
);
