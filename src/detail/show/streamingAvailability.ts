import { supabase } from '@/core/backend/supabase';
import { isIranBuild } from '@/i18n/locales';

/** Whether Filimo, an Iranian streaming service, shows a title, and where. */
export type FilimoAvailability = { available: boolean; filimoUrl: string | null };

type Title = {
  tmdbId: number | string | null | undefined;
  mediaType: string | null | undefined;
  titleFa: string | null | undefined;
  year: number | null | undefined;
};

const UNAVAILABLE: FilimoAvailability = { available: false, filimoUrl: null };

/** Not cached. After any failure the title counts as not available. */
export async function getFilimoAvailability(title: Title): Promise<FilimoAvailability> {
  const tmdbId = title.tmdbId == null ? NaN : Number(title.tmdbId);
  if (!isIranBuild() || !Number.isFinite(tmdbId) || !title.titleFa) return { ...UNAVAILABLE };
  try {
    const { data, error } = await supabase.functions.invoke('filimo-availability', {
      body: {
        tmdb_id: tmdbId,
        media_type: title.mediaType === 'movie' ? 'movie' : 'tv',
        title: title.titleFa,
        year: title.year ?? null,
      },
    });
    if (error) return { ...UNAVAILABLE };
    return { available: Boolean(data?.available), filimoUrl: data?.filimo_url ?? null };
  } catch {
    return { ...UNAVAILABLE };
  }
}
