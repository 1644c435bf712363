import { errorMessage } from '@/core/backend/errorMessage';
import { openDocument, pickDocument } from '@/platform/documents';

import type { ImportFileEntry } from './entries';
import { LockedArchiveError, unzipTextFiles } from './unzip';

const ZIP_TYPES = [
  'application/zip',
  'application/x-zip-compressed',
  'application/x-zip',
  'multipart/x-zip',
];
const CSV_TYPES = ['text/csv', 'text/comma-separated-values', 'application/vnd.ms-excel'];
/** Storage providers label files unreliably, so any file can be picked and is checked afterwards. */
const ANY_TYPE = '*/*';

/** Files are read whole; more than this would exhaust a phone's memory. */
const MAX_FILE_BYTES = 128 * 1024 * 1024;

export const pickTvTimeZip = () => pickDocument([...ZIP_TYPES, ...CSV_TYPES, ANY_TYPE]);
export const pickImdbCsv = () => pickDocument([...CSV_TYPES, ANY_TYPE]);
export const pickTraktZip = () => pickDocument([...ZIP_TYPES, ANY_TYPE]);

async function readBytes(uri: string): Promise<Uint8Array> {
  try {
    const file = await openDocument(uri);
    if (file.size > MAX_FILE_BYTES) throw new Error('file is too large');
    const bytes = await file.bytes();
    if (!bytes?.length) throw new Error('file is empty or unreadable');
    return bytes;
  } catch (error) {
    throw new Error(`read-failed: ${errorMessage(error)}`);
  }
}

export async function readLocalTextFile(uri: string): Promise<string> {
  return new TextDecoder().decode(await readBytes(uri));
}

/** The file's first bytes as text, to recognise a header line. */
export async function readLocalTextPeek(uri: string, limit = 512): Promise<string> {
  return new TextDecoder().decode((await readBytes(uri)).subarray(0, limit));
}

/** The CSV and JSON files of a zip archive, without their folders. */
export async function extractZipEntries(uri: string): Promise<ImportFileEntry[]> {
  const bytes = await readBytes(uri);
  try {
    return await unzipTextFiles(bytes);
  } catch (error) {
    if (error instanceof LockedArchiveError) throw error;
    throw new Error(`unzip-failed: ${errorMessage(error)}`);
  }
}
