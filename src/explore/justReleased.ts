import { localDatePlusDays } from '@/core/calendarDay';
import { supabase } from '@/core/supabase';

const PREMIERE_WINDOW_DAYS = 30;
const MOST_ITEMS = 60;

export type PremiereSource = 'tv_premieres' | 'anime_premieres' | 'kdrama_premieres';

export type PremiereItem = Awaited<ReturnType<typeof getJustReleased>>[number];

/** The series of a source that began in the last 30 days, newest first; throws the backend's errors. */
export async function getJustReleased(source: PremiereSource) {
  const { data } = await supabase
    .from(source)
    .select(
      'tmdb_id, premiere_date, name, first_air_date, poster_path, network, original_language, genre_ids',
    )
    .gte('premiere_date', localDatePlusDays(-PREMIERE_WINDOW_DAYS))
    .lte('premiere_date', localDatePlusDays(0))
    .order('premiere_date', { ascending: false })
    .order('vote_count', { ascending: false, nullsFirst: false })
    .limit(MOST_ITEMS)
    .throwOnError();
  return data;
}
