const STRING_POOL = 0x0001;
const START_ELEMENT = 0x0102;
const UTF8_FLAG = 0x100;
const NO_STRING = 0xffffffff;

/** The strings of a pool chunk, each decoded when it is asked for. */
function stringPool(data: DataView, chunk: number): (index: number) => string | undefined {
  const count = data.getUint32(chunk + 8, true);
  const utf8 = (data.getUint32(chunk + 16, true) & UTF8_FLAG) !== 0;
  const strings = chunk + data.getUint32(chunk + 20, true);
  const offsets = chunk + data.getUint16(chunk + 2, true);

  return (index) => {
    if (index === NO_STRING || index >= count) return undefined;
    let at = strings + data.getUint32(offsets + index * 4, true);
    if (utf8) {
      // Two lengths, in characters and in bytes, of one or two bytes each.
      at += data.getUint8(at) & 0x80 ? 2 : 1;
      const high = data.getUint8(at);
      const length = high & 0x80 ? ((high & 0x7f) << 8) | data.getUint8(at + 1) : high;
      at += high & 0x80 ? 2 : 1;
      return new TextDecoder().decode(new Uint8Array(data.buffer, data.byteOffset + at, length));
    }
    const length = data.getUint16(at, true);
    const units = Array.from({ length }, (_unit, i) => data.getUint16(at + 2 + i * 2, true));
    return String.fromCharCode(...units);
  };
}

/** The package that a compiled AndroidManifest.xml names in its root element. */
export function packageOfManifest(manifest: Uint8Array): string | undefined {
  const data = new DataView(manifest.buffer, manifest.byteOffset, manifest.byteLength);
  let text: (index: number) => string | undefined = () => undefined;

  for (let chunk = data.getUint16(2, true); chunk + 8 <= data.byteLength;) {
    const type = data.getUint16(chunk, true);
    if (type === STRING_POOL) text = stringPool(data, chunk);
    if (type === START_ELEMENT) {
      const element = chunk + data.getUint16(chunk + 2, true);
      if (text(data.getUint32(element + 4, true)) !== 'manifest') return undefined;
      const size = data.getUint16(element + 10, true);
      const count = data.getUint16(element + 12, true);
      for (let i = 0; i < count; i += 1) {
        const attribute = element + data.getUint16(element + 8, true) + i * size;
        const named = text(data.getUint32(attribute + 4, true)) === 'package';
        if (named) return text(data.getUint32(attribute + 8, true));
      }
      return undefined;
    }
    const length = data.getUint32(chunk + 4, true);
    if (length < 8) return undefined;
    chunk += length;
  }
  return undefined;
}
