import { posterUrl } from '@/catalog/images';

/** A group's picture is stored as an address or as a catalogue image path. */
export function resolveGroupAvatar(value: string | null | undefined): string | null {
  return posterUrl(value, 'w185');
}
