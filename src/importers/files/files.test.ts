import { strToU8, zipSync } from 'fflate';

import { parseCsv } from './csv';
import { stampToIso } from './stamps';
import { unzipTextFiles } from './unzip';

test.each([
  ['BOM and CRLF', '\uFEFFa,b\r\n1,2\r\n', [{ a: '1', b: '2' }]],
  ['no final line feed, short and blank rows', 'a,b\n,\nx', [{ a: 'x', b: '' }]],
  ['quotes', 'a,b\n"say ""hi""\r\n, ok","ab"c', [{ a: 'say "hi"\r\n, ok', b: 'abc' }]],
  ['an unclosed quote', 'a,b\n1,x"2\n3,4', [{ a: '1', b: 'x2\n3,4' }]],
  ['surplus fields', 'a,Description,c\n1,x,y,z,2', [{ a: '1', Description: 'x,y,z', c: '2' }]],
  ['surplus fields without a description', 'a,b\n1,2,3', [{ a: '1', b: '2' }]],
  ['nothing', '', []],
])('CSV with %s', (_, text, rows) => {
  expect(parseCsv(text)).toEqual(rows);
});

test.each([
  ['2021-03-04 12:00:00', new Date(2021, 2, 4, 12).toISOString()],
  ['2021-03-04T12:00:00.250Z', '2021-03-04T12:00:00.250Z'],
  ['2021-03-04 12:00:00+03:30', '2021-03-04T08:30:00.000Z'],
  ['2021-02-30 12:00:00', null],
  ['2021-13-01', null],
  ['2021-03-04 25:00:00', null],
  ['0001-01-01 00:00:00', null],
  ['yesterday', null],
])('the stamp %s', (stamp, iso) => {
  expect(stampToIso(stamp)).toBe(iso);
});

describe('an archive', () => {
  const text = Array.from({ length: 30_000 }, (_, index) => `${index * 7919},سلام`).join('\n');
  const archive = zipSync({ Export: { 'Data.CSV': strToU8(text) }, 'photo.jpg': strToU8('x') });

  test('yields its text files without their folders', async () => {
    const entries = await unzipTextFiles(archive);
    expect(entries.map((entry) => entry.name)).toEqual(['Data.CSV']);
    expect((await entries[0]?.text()) === text).toBe(true);
  });

  test('is refused when truncated or foreign', async () => {
    await expect(unzipTextFiles(archive.subarray(0, 5000))).rejects.toThrow('invalid zip');
    await expect(unzipTextFiles(strToU8(text))).rejects.toThrow('invalid zip');
  });

  test('is refused when it unpacks to too much, whatever size it declares', async () => {
    const bomb = zipSync({ 'a.csv': new Uint8Array(2000) });
    await expect(unzipTextFiles(bomb, 1000)).rejects.toThrow('too large');
    const view = new DataView(bomb.buffer);
    const directory = view.getUint32(bomb.length - 6, true);
    for (const sizeAt of [22, directory + 24]) view.setUint32(sizeAt, 10, true);
    await expect(unzipTextFiles(bomb, 1000)).rejects.toThrow('too large');
  });
});
