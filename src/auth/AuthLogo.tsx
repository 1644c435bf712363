import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { darkColors } from '@/ui/theme';
import { VondrelLogo } from '@/ui/VondrelLogo';

type Props = { compact?: boolean; style?: StyleProp<ViewStyle> };

/** Logo, wordmark and, at full size, the tagline. */
export function AuthLogo({ compact = false, style }: Props) {
  return (
    <View style={[styles.column, style]}>
      <VondrelLogo size={compact ? 48 : 76} />
      <Text style={[styles.wordmark, compact && styles.compact]}>
        von<Text style={styles.yellow}>drel</Text>
      </Text>
      {!compact && (
        <Text style={styles.tagline}>
          Track <Text style={styles.yellow}>Every</Text> Story.
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', marginBottom: 28 },
  wordmark: {
    color: darkColors.ink,
    fontSize: 38,
    fontWeight: '900',
    letterSpacing: -1.2,
    marginTop: 8,
    writingDirection: 'ltr',
  },
  compact: { fontSize: 26, marginTop: 4 },
  yellow: { color: darkColors.primary },
  tagline: { color: '#C9C9D1', fontSize: 15, fontWeight: '600', writingDirection: 'ltr' },
});
