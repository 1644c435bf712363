import { type AiCall, localeOf, recordUse, synopsis } from './aiCall.ts';
import { genresById } from '../../demo/catalogue/genres.ts';
import type { Film, Series } from '../../demo/catalogue/types.ts';
import { HttpError } from '../../server/httpError.ts';

const SHOWN_PICKS = 12;

type Title = Film | Series;
type TitleId = { tmdb_id: number; media_type: string };

type Member = {
  crowd: { maturity: number; items: TitleId[] };
  library: TitleId[];
  dealbreakers: string[];
};

/** The deal-breakers that a title runs into. */
function dealbreakersOf(title: Title): string[] {
  const seasons = title.mediaType === 'tv' ? title.seasons : [];
  const applies = {
    musicals: title.genres.includes('music'),
    animation: title.genres.includes('animation'),
    reality: title.genres.includes('reality'),
    documentary: title.genres.includes('documentary'),
    unfinished: title.mediaType === 'tv' && title.status === 'Canceled',
    very_long: seasons.flatMap((season) => season.episodes).length > 100,
    subtitles: !['en', 'fa'].includes(title.language),
    adult_rated: ['NC-17', 'TV-MA'].includes(title.certification),
    jump_scares: title.genres.includes('horror'),
  };
  return Object.entries(applies).flatMap(([id, isHit]) => (isHit ? id : []));
}

/** Titles for the mood that are neither in the library nor among the crowd picks beside them. */
export async function pickTitles(call: AiCall) {
  const { sql, catalogue, userId, body } = call;
  const pool = catalogue.crowdPool().filter((title) => title.mood === body.mood);
  if (!pool.length) throw new HttpError(400, 'failed', 'That mood is not one we know.');

  const { rows } = await sql.query<Member>(
    `select public.get_my_recommendations($2, $3) as crowd, taste_dealbreakers as dealbreakers, (
       select coalesce(jsonb_agg(jsonb_build_object('tmdb_id', tmdb_id, 'media_type', media_type)), '[]')
       from public.watchlist where user_id = $1 and tmdb_id = any ($4)
     ) as library
     from private.profiles where id = $1`,
    [userId, body.mood, SHOWN_PICKS, pool.map((title) => title.id)],
  );
  const { crowd, library, dealbreakers } = rows[0]!;
  const count = crowd.maturity >= 50 ? 6 : crowd.maturity >= 30 ? 3 : 0;
  const taken = [...library, ...crowd.items.slice(0, SHOWN_PICKS - count)];
  const picks = pool
    .filter(
      (title) => !taken.some((id) => id.tmdb_id === title.id && id.media_type === title.mediaType),
    )
    .filter((title) => !dealbreakersOf(title).some((id) => dealbreakers.includes(id)))
    .sort((a, b) => b.voteAverage - a.voteAverage)
    .slice(0, count);
  if (picks.length) await recordUse(call, 'picks');

  const items = picks.map((title) => ({
    source: 'ai',
    aiWhy: synopsis(title, localeOf(call)).split(/(?<=\.) /)[0],
    tmdbId: title.id,
    mediaType: title.mediaType,
    title: title.name,
    posterPath: title.posterPath,
    year: (title.mediaType === 'tv' ? title.firstAirDate : title.releaseDate)?.slice(0, 4) ?? null,
    genres: title.genreIds.map((id) => genresById.get(id)?.name).join(', ') || null,
    runtime: title.runtime ?? 0,
  }));
  return { items, note: null };
}
