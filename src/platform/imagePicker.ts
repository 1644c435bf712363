import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { launchImageLibraryAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';

/** Everybody who sees a member loads the picture, and a camera's is eight times as large. */
const MAX_SIDE = 1024;
const QUALITY = 0.8;

export async function requestPhotoLibraryPermission(): Promise<boolean> {
  return (await requestMediaLibraryPermissionsAsync()).granted;
}

/** Lets the user pick and crop a photo. Returns its local URI; null when cancelled. */
export async function pickSquareImage(): Promise<string | null> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsEditing: true,
    aspect: [1, 1],
    quality: QUALITY,
  });
  const [photo] = assets ?? [];
  if (!photo || photo.width <= MAX_SIDE) return photo?.uri ?? null;
  const resizing = ImageManipulator.manipulate(photo.uri).resize({ width: MAX_SIDE });
  const small = await resizing.renderAsync();
  return (await small.saveAsync({ compress: QUALITY, format: SaveFormat.JPEG })).uri;
}
