import { packageOfManifest } from './androidManifest';

const END_OF_DIRECTORY = 0x06054b50;
const DIRECTORY_ENTRY = 0x02014b50;
const END_SIZE = 22;
const LONGEST_COMMENT = 0xffff;
/** Far above any real manifest; a larger one is not read into memory. */
const MAX_MANIFEST_SIZE = 8_000_000;

type Archive = { size: number; read: (offset: number, length: number) => Uint8Array };

function view(bytes: Uint8Array): DataView {
  return new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
}

/** Reads one entry of a zip archive, and nothing else of it. */
async function readEntry({ size, read }: Archive, wanted: string): Promise<Uint8Array | undefined> {
  const tailSize = Math.min(size, END_SIZE + LONGEST_COMMENT);
  const tail = view(read(size - tailSize, tailSize));
  let end = tailSize - END_SIZE;
  while (end >= 0 && tail.getUint32(end, true) !== END_OF_DIRECTORY) end -= 1;
  if (end < 0) return undefined;

  const directory = read(tail.getUint32(end + 16, true), tail.getUint32(end + 12, true));
  const entries = view(directory);
  for (let at = 0; at + 46 <= directory.length;) {
    if (entries.getUint32(at, true) !== DIRECTORY_ENTRY) return undefined;
    const nameLength = entries.getUint16(at + 28, true);
    const name = String.fromCharCode(...directory.subarray(at + 46, at + 46 + nameLength));
    if (name === wanted) {
      const method = entries.getUint16(at + 10, true);
      const packedSize = entries.getUint32(at + 20, true);
      const fullSize = entries.getUint32(at + 24, true);
      if (Math.max(packedSize, fullSize) > MAX_MANIFEST_SIZE) return undefined;
      const start = entries.getUint32(at + 42, true);
      const header = view(read(start, 30));
      const skipped = 30 + header.getUint16(26, true) + header.getUint16(28, true);
      const packed = read(start + skipped, packedSize);
      if (method === 0) return packed;
      // Loaded on first use, which keeps it out of the first script.
      const { inflateSync } = await import('fflate');
      return inflateSync(packed, { out: new Uint8Array(fullSize) });
    }
    at += 46 + nameLength + entries.getUint16(at + 30, true) + entries.getUint16(at + 32, true);
  }
  return undefined;
}

/** The application id that an Android package names; undefined when it cannot be read. */
export async function applicationIdOf(archive: Archive): Promise<string | undefined> {
  try {
    const manifest = await readEntry(archive, 'AndroidManifest.xml');
    return manifest && packageOfManifest(manifest);
  } catch {
    return undefined;
  }
}
