import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { listOf, recordOf, textOrNull } from '@/core/values/jsonValues';
import { toNumber } from '@/core/values/toNumber';

export type TopNetwork = {
  name: string;
  logoPath: string | null;
  kind: 'streaming' | 'network';
  movieCount: number;
  showCount: number;
  episodeCount: number;
};

/** The networks and streaming services that any member watches most. Never throws. */
export async function getTopNetworks(userId: string | null | undefined): Promise<TopNetwork[]> {
  if (!userId) return [];
  const { data, error } = await supabase.rpc('get_profile_top_networks', { p_user_id: userId });
  if (error) logWarning('[profileData] get_profile_top_networks failed:', error);
  return listOf(data)
    .map(recordOf)
    .map<TopNetwork>((row) => ({
      name: String(row.name ?? '').trim(),
      logoPath: textOrNull(row.logo_path) || null,
      kind: row.kind === 'streaming' ? 'streaming' : 'network',
      movieCount: toNumber(row.movie_count),
      showCount: toNumber(row.show_count),
      episodeCount: toNumber(row.episode_count),
    }))
    .filter((network) => network.name);
}
