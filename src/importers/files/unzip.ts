import { baseName, type ImportFileEntry, textEntry } from './entries';
import { inSlices } from './inSlices';
import { readZipDirectory, type ZippedFile } from './zipDirectory';

/** Ten years of history unpack to about a tenth of this. */
const MAX_UNPACKED_BYTES = 128 * 1024 * 1024;
/** One slice unpacks to 16 MB at most. */
const SLICE_BYTES = 16 * 1024;

/** Hands a file's data to `onBytes` in pieces, with whether the piece is the last. */
async function unpack(
  { isDeflated, data }: ZippedFile,
  onBytes: (bytes: Uint8Array, isLast: boolean) => void,
): Promise<void> {
  const { Inflate } = await import('fflate');
  const inflate = new Inflate(onBytes);
  const starts = Array.from(
    { length: Math.ceil(data.length / SLICE_BYTES) || 1 },
    (_, index) => index * SLICE_BYTES,
  );
  await inSlices(starts, (start) => {
    const slice = data.subarray(start, start + SLICE_BYTES);
    const isLast = start + SLICE_BYTES >= data.length;
    if (isDeflated) inflate.push(slice, isLast);
    else onBytes(slice, isLast);
  });
}

export class LockedArchiveError extends Error {
  override message = 'archive needs a password';
}

/** The CSV and JSON files of an archive. The declared sizes may lie, so what arrives is counted. */
export async function unzipTextFiles(
  archive: Uint8Array,
  maxBytes = MAX_UNPACKED_BYTES,
): Promise<ImportFileEntry[]> {
  const entries: ImportFileEntry[] = [];
  let unpacked = 0;
  for (const file of readZipDirectory(archive)) {
    if (!/\.(csv|json)$/i.test(file.path)) continue;
    if (file.isEncrypted) throw new LockedArchiveError();
    const decoder = new TextDecoder();
    let text = '';
    await unpack(file, (bytes, isLast) => {
      unpacked += bytes.length;
      if (unpacked > maxBytes) throw new Error('archive is too large');
      text += decoder.decode(bytes, { stream: !isLast });
    });
    entries.push(textEntry(baseName(file.path), text));
  }
  return entries;
}
