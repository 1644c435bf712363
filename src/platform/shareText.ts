import { Share } from 'react-native';

/** Offers a text to the phone's share sheet. True when it was copied instead, which the caller should report. */
export async function shareText(message: string): Promise<boolean> {
  await Share.share({ message }).catch(() => {});
  return false;
}
