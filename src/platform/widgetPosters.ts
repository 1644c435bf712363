import { Directory, File, Paths } from 'expo-file-system';

/** About 10 KB each. */
const MAX_FILES = 200;

const getFolder = () => new Directory(Paths.cache, 'widget-posters');

const fileOf = (url: string) => new File(getFolder(), url.replace(/[^\w.-]+/g, '_').slice(-100));

/** The address of a poster that was downloaded before, else null. */
export function savedPoster(url: string): string | null {
  const file = fileOf(url);
  return file.exists ? file.uri : null;
}

/** Downloads a poster into the cache. An aborted download leaves no poster behind. */
export async function savePoster(url: string, signal: AbortSignal): Promise<void> {
  getFolder().create({ intermediates: true, idempotent: true });
  const file = fileOf(url);
  const part = new File(`${file.uri}.part`);
  await File.downloadFileAsync(url, part, { idempotent: true, signal });
  await part.move(file, { overwrite: true });
}

/** Deletes the older half once there are too many. */
export function limitPosters(): void {
  const folder = getFolder();
  const files = folder.exists ? folder.list() : [];
  if (files.length <= MAX_FILES) return;
  const byAge = files
    .filter((file) => file instanceof File)
    .map((file) => ({ file, savedAt: file.lastModified ?? 0 }))
    .sort((one, other) => one.savedAt - other.savedAt);
  for (const { file } of byAge.slice(0, MAX_FILES / 2)) file.delete();
}
