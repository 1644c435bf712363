import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';

import { FactBadge } from './FactBadge';

type Props = { name: string; logo_path?: string | null };

const HEIGHT = 15;
const USUAL_SHAPE = 3;
const WIDEST = 120;

/** Who shows a series: its logo, or its name where there is none. */
export function NetworkBadge({ name, logo_path: logo }: Props) {
  const [shape, setShape] = useState<number | null>(null);
  const [isMissing, setMissing] = useState(false);
  if (!logo || isMissing) return <FactBadge text={name} />;
  return (
    // Its width is known once it is there.
    <View style={[styles.badge, !shape && styles.unseen]}>
      <Image
        source={posterUrl(logo, 'w92')}
        accessibilityLabel={name}
        cachePolicy="memory-disk"
        contentFit="contain"
        onError={() => setMissing(true)}
        onLoad={({ source }) => setShape(source.width / source.height || USUAL_SHAPE)}
        style={{ height: HEIGHT, width: Math.min(WIDEST, HEIGHT * (shape ?? USUAL_SHAPE)) }}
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
  unseen: { opacity: 0 },
});
