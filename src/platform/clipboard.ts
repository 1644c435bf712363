import * as Clipboard from 'expo-clipboard';

/** Puts a text on the clipboard; rejects when that fails. */
export async function copyText(text: string): Promise<void> {
  if (!(await Clipboard.setStringAsync(text))) throw new Error('Could not copy to the clipboard.');
}
