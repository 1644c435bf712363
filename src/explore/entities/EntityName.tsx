import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { ListRecord } from '@/lists/service/records';
import { isLayoutRightToLeft } from '@/platform/layoutDirection';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

/** An entity's logo, or its title when it has none. A streaming service's square icon gets both. */
export function EntityName({ entity, large = false }: { entity: ListRecord; large?: boolean }) {
  const logo = posterUrl(entity.logoPath, large ? 'w300' : 'w185');
  const height = large ? 44 : 32;
  const isIcon = entity.category === 'streaming' && !entity.logoContain;
  if (logo && !isIcon) {
    const image = (
      <FrameImage
        source={logo}
        alt={entity.title}
        contentFit="contain"
        contentPosition={isLayoutRightToLeft() ? 'right' : 'left'}
        style={{ width: large ? 140 : '100%', height }}
      />
    );
    return large ? (
      <View role="heading" aria-level={1} aria-label={entity.title} accessible>
        {image}
      </View>
    ) : (
      image
    );
  }
  return (
    <View style={styles.row}>
      {!!logo && <Poster uri={logo} width={height} height={height} radius={8} fallback={null} />}
      <Text
        size={large ? 26 : 15}
        weight="800"
        heading={large ? 1 : undefined}
        numberOfLines={2}
        style={styles.title}
      >
        {entity.title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { flex: 1 },
});
