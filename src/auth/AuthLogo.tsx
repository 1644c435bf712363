import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { Text } from '@/ui/Text';

type Props = { compact?: boolean; style?: StyleProp<ViewStyle> };

/** Logo, wordmark and, at full size, the tagline. */
export function AuthLogo({ compact = false, style }: Props) {
  return (
    <View style={[styles.column, style]}>
      <VondrelLogo size={compact ? 48 : 76} />
      <Text
        latin
        heading={compact ? undefined : 1}
        size={38}
        weight="900"
        style={[styles.wordmark, compact && styles.compact]}
      >
        von<Text color="primary">drel</Text>
      </Text>
      {!compact && (
        <Text latin size={15} weight="600" color="#C9C9D1">
          Track <Text color="primary">Every</Text> Story.
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', marginBottom: 28 },
  wordmark: { letterSpacing: -1.2, marginTop: 8 },
  compact: { fontSize: 26, marginTop: 4 },
});
