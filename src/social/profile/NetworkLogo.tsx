import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { Text } from '@/ui/Text';

import type { TopNetwork } from './topNetworks';

/** A network's wide logo, a streaming service's square one, or the first letter of the name. */
export function NetworkLogo({ network: { name, kind, logoPath } }: { network: TopNetwork }) {
  const logo = posterUrl(logoPath, 'w92');
  const isWide = kind === 'network';
  return (
    <View style={styles.slot}>
      <View style={[styles.logo, isWide && styles.wide]}>
        {!logo ? (
          <Text aria-hidden weight="800" color="#FFFFFF">
            {name.charAt(0).toUpperCase()}
          </Text>
        ) : isWide ? (
          <FrameImage source={logo} contentFit="contain" tintColor="#FFFFFF" style={styles.mark} />
        ) : (
          <FrameImage source={logo} />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  slot: { width: 52, alignItems: 'center' },
  logo: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 8,
    // A coloured logo with a transparent ground is unreadable on grey.
    backgroundColor: '#0E0E12',
  },
  // Dark enough for a white logo in the light theme too.
  wide: { width: 52, backgroundColor: 'rgba(52,52,62,0.85)' },
  mark: { width: 42, height: 20 },
});
