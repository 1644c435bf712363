import { supabase } from '@/core/backend/supabase';
import { listOf, numberOf, recordOf, textOrNull } from '@/core/values/jsonValues';

export type TopNetwork = {
  name: string;
  logoPath: string | null;
  kind: 'streaming' | 'network';
  movieCount: number;
  showCount: number;
  episodeCount: number;
};

/** The networks and streaming services that any member watches most. */
export async function getTopNetworks(userId: string | null | undefined): Promise<TopNetwork[]> {
  if (!userId) return [];
  const request = supabase.rpc('get_profile_top_networks', { p_user_id: userId });
  const { data } = await request.throwOnError();
  return listOf(data)
    .map(recordOf)
    .map<TopNetwork>((row) => ({
      name: String(row.name ?? '').trim(),
      logoPath: textOrNull(row.logo_path) || null,
      kind: row.kind === 'streaming' ? 'streaming' : 'network',
      movieCount: numberOf(row.movie_count),
      showCount: numberOf(row.show_count),
      episodeCount: numberOf(row.episode_count),
    }))
    .filter((network) => network.name);
}
