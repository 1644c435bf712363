import { Icon } from '@/ui/Icon';
import { Poster } from '@/ui/pictures/Poster';

/** The square picture of a playlist. */
export function PlaylistCover({ uri, size }: { uri: string | null | undefined; size: number }) {
  const fallback = <Icon name="videocam-outline" size={22} color="gray" />;
  return <Poster uri={uri} width={size} height={size} radius={8} fallback={fallback} />;
}
