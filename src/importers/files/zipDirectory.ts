export type ZippedFile = {
  path: string;
  isEncrypted: boolean;
  isDeflated: boolean;
  data: Uint8Array;
};

const INVALID = 'invalid zip data';
const SIGNATURES = { file: 0x04034b50, entry: 0x02014b50, end: 0x06054b50, end64: 0x06064b50 };
const END_LENGTH = 22;
/** A number that does not fit its field is in the entry's 64-bit fields instead. */
const IN_ZIP64 = 0xffffffff;

/**
 * The files that an archive's own directory lists, still compressed. Walking through the data instead
 * would also find the files of an archive that is stored in this one. Throws for damaged data.
 */
export function readZipDirectory(archive: Uint8Array): ZippedFile[] {
  const view = new DataView(archive.buffer, archive.byteOffset, archive.length);
  const uint16 = (at: number) => view.getUint16(at, true);
  const uint32 = (at: number) => view.getUint32(at, true);
  const uint64 = (at: number) => uint32(at) + uint32(at + 4) * 2 ** 32;
  function expect(signature: number, at: number): void {
    if (uint32(at) !== signature) throw new Error(INVALID);
  }

  function findDirectory(): { at: number; count: number } {
    let end = archive.length - END_LENGTH;
    // The archive may end in a comment.
    while (uint32(end) !== SIGNATURES.end && archive.length - end < END_LENGTH + 0xffff) end -= 1;
    expect(SIGNATURES.end, end);
    const [at, count] = [uint32(end + 16), uint16(end + 10)];
    if (at !== IN_ZIP64 && count !== 0xffff) return { at, count };
    const end64 = uint64(end - 12);
    expect(SIGNATURES.end64, end64);
    return { at: uint64(end64 + 48), count: uint64(end64 + 32) };
  }

  /** The entry's compressed size and the offset of its file. */
  function locate(entry: number, extra: number, extraEnd: number) {
    const numbers = [uint32(entry + 24), uint32(entry + 20), uint32(entry + 42)];
    let field = extra;
    while (numbers.includes(IN_ZIP64) && field < extraEnd && uint16(field) !== 1)
      field += 4 + uint16(field + 2);
    let at = field + 4;
    const [, size = 0, offset = 0] = numbers.map((number) => {
      if (number !== IN_ZIP64) return number;
      at += 8;
      return uint64(at - 8);
    });
    return { size, offset };
  }

  const files: ZippedFile[] = [];
  try {
    const directory = findDirectory();
    let entry = directory.at;
    for (let index = 0; index < directory.count; index += 1) {
      expect(SIGNATURES.entry, entry);
      const nameEnd = entry + 46 + uint16(entry + 28);
      const extraEnd = nameEnd + uint16(entry + 30);
      const { size, offset } = locate(entry, nameEnd, extraEnd);
      expect(SIGNATURES.file, offset);
      const start = offset + 30 + uint16(offset + 26) + uint16(offset + 28);
      if (start + size > archive.length) throw new Error(INVALID);
      files.push({
        path: new TextDecoder().decode(archive.subarray(entry + 46, nameEnd)),
        isEncrypted: uint16(entry + 8) % 2 === 1,
        isDeflated: uint16(entry + 10) !== 0,
        data: archive.subarray(start, start + size),
      });
      entry = extraEnd + uint16(entry + 32);
    }
  } catch {
    // A view throws for a place outside the data.
    throw new Error(INVALID);
  }
  return files;
}
