import AsyncStorage from '@react-native-async-storage/async-storage';

/** What a full device has refused to change, and what it holds instead. Lasts until the app closes. */
const refused = new Map<string, { text: string | null; stored: string | null }>();

async function change(key: string, text: string | null): Promise<void> {
  try {
    await (text === null ? AsyncStorage.removeItem(key) : AsyncStorage.setItem(key, text));
    refused.delete(key);
  } catch {
    refused.set(key, { text, stored: await AsyncStorage.getItem(key).catch(() => null) });
  }
}

/**
 * The device's store of texts by key. A write never rejects: what the device has no room for is kept in
 * memory, so the app works as usual until it closes.
 */
export const deviceStorage = {
  /** Rejects when the store cannot be read. */
  async getItem(key: string): Promise<string | null> {
    const stored = await AsyncStorage.getItem(key);
    const newer = refused.get(key);
    // Another tab may have written since.
    return newer?.stored === stored ? newer.text : stored;
  },
  setItem: (key: string, text: string) => change(key, text),
  removeItem: (key: string) => change(key, null),
};
