import { getDocumentAsync } from 'expo-document-picker';
import { File } from 'expo-file-system';

export type PickedFile = { uri: string; name: string };

/** Lets the user pick one file of these MIME types; null when cancelled. */
export async function pickDocument(types: string[]): Promise<PickedFile | null> {
  const { assets } = await getDocumentAsync({ type: types, copyToCacheDirectory: true });
  const [file] = assets ?? [];
  return file ? { uri: file.uri, name: file.name ?? '' } : null;
}

/** The size of a picked file, and a way to read it. */
export async function openDocument(
  uri: string,
): Promise<{ size: number; bytes: () => Promise<Uint8Array> }> {
  const file = new File(uri);
  return { size: file.size ?? 0, bytes: () => file.bytes() };
}
