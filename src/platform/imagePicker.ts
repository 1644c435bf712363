import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { launchImageLibraryAsync, requestMediaLibraryPermissionsAsync } from 'expo-image-picker';

const MAX_SIDE = 1024;

export async function requestPhotoLibraryPermission(): Promise<boolean> {
  return (await requestMediaLibraryPermissionsAsync()).granted;
}

/** Lets the user pick and crop a photo. Returns its local URI; null when cancelled. */
export async function pickSquareImage(): Promise<string | null> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsEditing: true,
    aspect: [1, 1],
  });
  const [photo] = assets ?? [];
  if (!photo) return null;
  // The picker's file has the camera's full size and may say where the photo was taken. Other members load it.
  const width = Math.min(photo.width, MAX_SIDE);
  const image = await ImageManipulator.manipulate(photo.uri).resize({ width }).renderAsync();
  const { uri } = await image.saveAsync({ compress: 0.8, format: SaveFormat.JPEG });
  return uri;
}
