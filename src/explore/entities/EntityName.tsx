import { StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { ListRecord } from '@/lists/service/records';
import { isLayoutRightToLeft } from '@/platform/layoutDirection';
import { FrameImage } from '@/ui/FrameImage';
import { Text } from '@/ui/Text';

/** An entity's logo, or its title when it has none. */
export function EntityName({ entity, large = false }: { entity: ListRecord; large?: boolean }) {
  const logo = posterUrl(entity.logoPath, large ? 'w300' : 'w185');
  return logo ? (
    <FrameImage
      source={logo}
      alt={entity.title}
      contentFit="contain"
      contentPosition={isLayoutRightToLeft() ? 'right' : 'left'}
      style={large ? styles.large : styles.small}
    />
  ) : (
    <Text size={large ? 26 : 15} weight="800" heading={large ? 1 : undefined} numberOfLines={2}>
      {entity.title}
    </Text>
  );
}

const styles = StyleSheet.create({
  large: { width: 140, height: 44 },
  small: { width: '100%', height: 32 },
});
