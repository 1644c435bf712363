import { cacheDirectory, writeAsStringAsync } from 'expo-file-system/legacy';
import * as Sharing from 'expo-sharing';

export type SharedFile = {
  name: string;
  mimeType: string;
  content: string;
  /** "base64" for a picture. */
  encoding?: 'utf8' | 'base64';
  dialogTitle?: string;
};

/** Offers a file to the share sheet. False when the device has none. */
export async function shareFile(file: SharedFile): Promise<boolean> {
  if (!(await Sharing.isAvailableAsync())) return false;
  const { name, mimeType, content, encoding = 'utf8', dialogTitle } = file;
  const uri = `${cacheDirectory}${name}`;
  await writeAsStringAsync(uri, content, { encoding });
  await Sharing.shareAsync(uri, { mimeType, dialogTitle });
  return true;
}
