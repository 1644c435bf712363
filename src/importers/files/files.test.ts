import { strToU8, Zip, ZipPassThrough, zipSync } from 'fflate';

import { parseCsv } from './csv';
import { parseRecords } from './entries';
import { rewriteStamps, stampToIso } from './stamps';
import { unzipTextFiles } from './unzip';

test.each([
  ['BOM and CRLF', '\uFEFFa,b\r\n1,2\r\n', [{ a: '1', b: '2' }]],
  ['no final line feed, short and blank rows', 'a,b\n,\nx', [{ a: 'x', b: '' }]],
  ['quotes', 'a,b\n"say ""hi""\r\n, ok","ab"c', [{ a: 'say "hi"\r\n, ok', b: 'abc' }]],
  ['an unclosed quote', 'a,b\n1,x"2\n3,4', [{ a: '1', b: 'x2\n3,4' }]],
  ['surplus fields', 'a,Description,c\n1,x,y,z,2', [{ a: '1', Description: 'x,y,z', c: '2' }]],
  ['surplus fields without a description', 'a,b\n1,2,3', [{ a: '1', b: '2' }]],
  ['nothing', '', []],
])('CSV with %s', async (_, text, rows) => {
  expect(await parseCsv(text)).toEqual(rows);
});

test('a file with more rows than fit into memory is refused', async () => {
  await expect(parseCsv('a\n'.repeat(1_000_002))).rejects.toThrow('too large');
  expect(() => parseRecords(`[${'{},'.repeat(5_000_000)}{}]`)).toThrow('too large');
});

test.each([
  ['2021-03-04 12:00:00', new Date(2021, 2, 4, 12).toISOString()],
  ['2021-03-04T12:00:00.250Z', '2021-03-04T12:00:00.250Z'],
  ['2021-03-04 12:00:00+03:30', '2021-03-04T08:30:00.000Z'],
  ['2021-03-04 12:00:00 +0000 UTC', '2021-03-04T12:00:00.000Z'],
  ['3/4/2021, 9:05:00\u202fPM', new Date(2021, 2, 4, 21, 5).toISOString()],
  ['March 4, 2021 9:05 PM', new Date(2021, 2, 4, 21, 5).toISOString()],
  ['Thu Mar  4 00:00:00 2021', new Date(2021, 2, 4).toISOString()],
  ['2021-02-30 12:00:00', null],
  ['2021-13-01', null],
  ['2021-03-04 25:00:00', null],
  ['0001-01-01 00:00:00', null],
  ['1970-01-01T00:00:00.000Z', null],
  ['yesterday', null],
])('the stamp %s', (stamp, iso) => {
  expect(stampToIso(stamp)).toBe(iso);
});

test.each([
  [
    ['2021/03/04 12:00:00', '2021-03-04 12:00:00'],
    ['2021-3-4 9:05', '2021-03-04 09:05:00'],
    ['2021-03-04T09:05:00.5Z', '2021-03-04 09:05:00.5Z'],
    ['4 March 2021', '2021-03-04'],
    ['3/4/2021 12:00', '2021-03-04 12:00:00'],
    ['0001-01-01 00:00:00', '0001-01-01 00:00:00'],
  ],
  [
    ['3/4/2021 12:00', '2021-04-03 12:00:00'],
    ['13/4/2021 12:00 AM', '2021-04-13 00:00:00'],
  ],
])('the dates of a file are rewritten to sort as text: %j', async (...stamps) => {
  const shows = stamps.map(([watched_at]) => ({ title: '13/1/2021', seasons: [{ watched_at }] }));
  await rewriteStamps(shows);
  expect(shows.map(({ title, seasons }) => [title, seasons[0]?.watched_at])).toEqual(
    stamps.map(([, rewritten]) => ['13/1/2021', rewritten]),
  );
});

describe('an archive', () => {
  const text = Array.from({ length: 30_000 }, (_, index) => `${index * 7919},سلام`).join('\n');
  const archive = zipSync({ Export: { 'Data.CSV': strToU8(text) }, 'photo.jpg': strToU8('x') });

  test('yields its text files without their folders', async () => {
    const entries = await unzipTextFiles(archive);
    expect(entries.map((entry) => entry.name)).toEqual(['Data.CSV']);
    expect((await entries[0]?.text()) === text).toBe(true);
  });

  test('yields nothing of an archive inside it', async () => {
    const parts: Uint8Array[] = [];
    const outer = new Zip((_, bytes) => parts.push(bytes));
    const files = {
      'old.zip': zipSync({ 'shows.csv': strToU8('old') }, { level: 0 }),
      'shows.csv': strToU8('new'),
    };
    for (const [name, bytes] of Object.entries(files)) {
      const file = new ZipPassThrough(name);
      outer.add(file);
      file.push(bytes, true);
    }
    outer.end();
    const entries = await unzipTextFiles(new Uint8Array(Buffer.concat(parts)));
    expect(await Promise.all(entries.map((entry) => entry.text()))).toEqual(['new']);
  });

  test('is refused when truncated or foreign', async () => {
    await expect(unzipTextFiles(archive.subarray(0, 5000))).rejects.toThrow('invalid zip');
    await expect(unzipTextFiles(strToU8(text))).rejects.toThrow('invalid zip');
  });

  test('with a password says so', async () => {
    const locked = zipSync({ 'shows.csv': strToU8(text) });
    const entry = Buffer.from(locked).indexOf('PK\u0001\u0002');
    locked[entry + 8]! |= 1;
    await expect(unzipTextFiles(locked)).rejects.toThrow('needs a password');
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
