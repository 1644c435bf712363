import { Unzip, UnzipInflate, unzipSync } from 'fflate';

import { pause } from '@/core/pause';

import { baseName, type ImportFileEntry, textEntry } from './entries';

/** Ten years of history unpack to about a tenth of this. */
const MAX_UNPACKED_BYTES = 128 * 1024 * 1024;
/** One slice unpacks to 16 MB at most. */
const SLICE_BYTES = 16 * 1024;
const WORK_MS = 30;
const TOO_LARGE = 'archive is too large';

const isTextFile = (path: string) => /\.(csv|json)$/i.test(path);

/** Counts the text files in the archive's directory. Throws for a foreign or truncated file. */
function countTextFiles(archive: Uint8Array, maxBytes: number): number {
  let [entries, count, size] = [0, 0, 0];
  unzipSync(archive, {
    filter({ name, originalSize }) {
      // A forged directory can claim billions of entries.
      if (++entries > archive.length) throw new Error('invalid zip data');
      if (isTextFile(name)) [count, size] = [count + 1, size + originalSize];
      return false;
    },
  });
  if (size > maxBytes) throw new Error(TOO_LARGE);
  return count;
}

/** Unpacks in slices: the declared sizes may lie, and the UI gets a turn in between. */
export async function unzipTextFiles(
  archive: Uint8Array,
  maxBytes = MAX_UNPACKED_BYTES,
): Promise<ImportFileEntry[]> {
  const expected = countTextFiles(archive, maxBytes);
  const entries: ImportFileEntry[] = [];
  let unpacked = 0;
  let failure: Error | undefined;

  const unzip = new Unzip((file) => {
    if (!isTextFile(file.name)) return;
    const decoder = new TextDecoder();
    let text = '';
    file.ondata = (error, bytes, isLast) => {
      unpacked += bytes?.length ?? 0;
      failure ??= error ?? (unpacked > maxBytes ? new Error(TOO_LARGE) : undefined);
      if (failure) return;
      text += decoder.decode(bytes, { stream: !isLast });
      if (isLast) entries.push(textEntry(baseName(file.name), text));
    };
    file.start();
  });
  unzip.register(UnzipInflate);

  let pausedAt = Date.now();
  for (let start = 0; start < archive.length; start += SLICE_BYTES) {
    const end = start + SLICE_BYTES;
    unzip.push(archive.subarray(start, end), end >= archive.length);
    if (failure) throw failure;
    if (Date.now() - pausedAt < WORK_MS) continue;
    await pause(0);
    pausedAt = Date.now();
  }
  if (entries.length < expected) throw new Error('invalid zip data');
  return entries;
}
