import { launchImageLibraryAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';

export async function requestPhotoLibraryPermission(): Promise<boolean> {
  return (await requestMediaLibraryPermissionsAsync()).granted;
}

/** Lets the user pick and crop a photo. Returns its local URI; null when cancelled. */
export async function pickSquareImage(): Promise<string | null> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsEditing: true,
    aspect: [1, 1],
    quality: 0.8,
  });
  return assets?.[0]?.uri ?? null;
}
