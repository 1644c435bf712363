import { chooseFile } from './chooseFile.web';

export type PickedFile = { uri: string; name: string };

export async function pickDocument(types: string[]): Promise<PickedFile | null> {
  const file = await chooseFile(types.includes('*/*') ? '' : types.join(','));
  return file ? { uri: URL.createObjectURL(file), name: file.name } : null;
}

export async function openDocument(
  uri: string,
): Promise<{ size: number; bytes: () => Promise<Uint8Array> }> {
  const blob = await (await fetch(uri)).blob();
  return { size: blob.size, bytes: async () => new Uint8Array(await blob.arrayBuffer()) };
}
