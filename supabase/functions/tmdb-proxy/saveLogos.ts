import { backend } from '../_shared/backend.ts';

type Provider = { provider_id: number; logo_path: string | null };

/** Gives streaming services without a logo the one that TMDB lists. */
export async function saveLogos(path: string, { results }: { results?: Provider[] }) {
  if (!path.startsWith('/watch/providers/') || !results) return;
  const services = () => backend.from('entities');
  const bare = services().select('id, tmdb_id').eq('kind', 'streaming').is('logo_path', null);
  const { data } = await bare.throwOnError();
  for (const { id, tmdb_id } of data) {
    const logo = results.find(({ provider_id }) => provider_id === tmdb_id)?.logo_path;
    if (logo) await services().update({ logo_path: logo }).eq('id', id).throwOnError();
  }
}
