import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';

import { FactBadge } from './FactBadge';

type Props = { name: string; logo_path?: string | null };

const HEIGHT = 15;
const WIDEST = 104;

/** Who shows a series: its logo, or its name where there is none. */
export function NetworkBadge({ name, logo_path: logo }: Props) {
  const [shape, setShape] = useState(3);
  if (!logo) return <FactBadge text={name} />;
  return (
    <View style={styles.badge}>
      <Image
        source={posterUrl(logo, 'w92')}
        accessibilityLabel={name}
        cachePolicy="memory-disk"
        contentFit="contain"
        onLoad={({ source }) => setShape(source.width / source.height || 3)}
        style={{ height: HEIGHT, width: Math.min(WIDEST, HEIGHT * shape) }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // Most networks draw their logos for a light ground.
  badge: {
    paddingHorizontal: 7,
    paddingVertical: 3,
    borderRadius: 6,
    backgroundColor: 'rgba(255,255,255,0.9)',
  },
});
