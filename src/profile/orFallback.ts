import { logWarning } from '@/core/log';

/** The profile's counters and lists never reject: a failed read is logged and counts as nothing. */
export async function orFallback<Data>(
  failure: string,
  fallback: NoInfer<Data>,
  read: PromiseLike<{ data: Data | null; error: unknown }>,
): Promise<Data> {
  try {
    const { data, error } = await read;
    if (error) throw error;
    return data ?? fallback;
  } catch (error) {
    logWarning(`[profileData] ${failure}:`, error);
    return fallback;
  }
}
