import { strToU8, zipSync } from 'fflate';

import * as packageFile from '@/platform/packageFile';

import { downloadAndInstallApk } from './packageUpdate';

jest.mock('@/platform/packageFile', () => ({
  installsPackages: true,
  applicationId: 'app.vondrel',
  downloadPackage: jest.fn(),
  openFile: jest.fn(),
  contentUri: async (uri: string) => uri.replace('file:', 'content:'),
  viewPackage: jest.fn(async () => {}),
}));
const files = jest.mocked(packageFile);

/** A compiled manifest with the three strings it needs and one root element. */
function manifest(applicationId: string): Uint8Array {
  const strings = ['manifest', 'package', applicationId].map((text) => {
    const bytes = new Uint8Array(text.length + 3);
    bytes.set([text.length, text.length, ...strToU8(text), 0]);
    return bytes;
  });
  const u16 = (...values: number[]) => [...new Uint8Array(new Uint16Array(values).buffer)];
  const u32 = (...values: number[]) => [...new Uint8Array(new Uint32Array(values).buffer)];
  const offsets = strings.map((_, i) => strings.slice(0, i).reduce((sum, s) => sum + s.length, 0));
  const texts = strings.flatMap((bytes) => [...bytes]);
  while (texts.length % 4) texts.push(0);
  const pool = [...u32(3, 0, 0x100, 40, 0, ...offsets), ...texts];
  const element = [
    ...u32(1, 0xffffffff, 0xffffffff, 0),
    ...u16(20, 20, 1, 0, 0, 0),
    ...u32(0xffffffff, 1, 2, 0x03000008, 2),
  ];
  const chunks = [
    ...u16(0x0001, 28),
    ...u32(pool.length + 8),
    ...pool,
    ...u16(0x0102, 16),
    ...u32(element.length + 8),
    ...element,
  ];
  return new Uint8Array([...u16(0x0003, 8), ...u32(chunks.length + 8), ...chunks]);
}

function packageOf(applicationId: string, padding = 120_000): Uint8Array {
  return zipSync({
    'classes.dex': [new Uint8Array(padding), { level: 0 }],
    'AndroidManifest.xml': manifest(applicationId),
  });
}

function downloaded(content: Uint8Array, status?: number) {
  files.downloadPackage.mockResolvedValue({ uri: 'file:update.apk', status });
  files.openFile.mockReturnValue({
    size: content.length,
    read: (offset, length) => content.slice(offset, offset + length),
    close: () => {},
  });
}

beforeEach(() => files.viewPackage.mockClear());

test('a package of this app goes to the installer', async () => {
  downloaded(packageOf('app.vondrel'), 200);
  await downloadAndInstallApk('https://example.org/a.apk');
  expect(files.viewPackage).toHaveBeenCalledWith('content:update.apk');
});

test.each([
  ['an error page', () => downloaded(packageOf('app.vondrel'), 404), 'DOWNLOAD'],
  ['another app', () => downloaded(packageOf('app.other')), 'INVALID_APK'],
  ['no archive', () => downloaded(new Uint8Array(150_000)), 'INVALID_APK'],
  ['a short file', () => downloaded(packageOf('app.vondrel', 10)), 'INVALID_APK'],
])('%s never reaches the installer', async (_case, arrive, code) => {
  arrive();
  await expect(downloadAndInstallApk('https://example.org/a.apk')).rejects.toMatchObject({ code });
  expect(files.viewPackage).not.toHaveBeenCalled();
});
