import { chooseFile } from './chooseFile.web';

const MAX_SIDE = 1024;

/** A file input needs no permission. */
export async function requestPhotoLibraryPermission(): Promise<boolean> {
  return true;
}

/** The browser has no crop tool, so this takes the picture's central square. */
export async function pickSquareImage(): Promise<string | null> {
  const file = await chooseFile('image/*');
  if (!file) return null;
  const image = await createImageBitmap(file);
  const side = Math.min(image.width, image.height);
  const [left, top] = [(image.width - side) / 2, (image.height - side) / 2];
  const size = Math.min(side, MAX_SIDE);
  const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size });
  canvas.getContext('2d')?.drawImage(image, left, top, side, side, 0, 0, size, size);
  image.close();
  return canvas.toDataURL('image/jpeg', 0.8);
}
