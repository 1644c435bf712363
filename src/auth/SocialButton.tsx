import Ionicons from '@expo/vector-icons/Ionicons';
import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';

import { PressableScale } from '@/ui/PressableScale';
import { darkColors, radius } from '@/ui/theme';

import { GoogleGlyph } from './GoogleGlyph';

type Props = {
  provider: 'apple' | 'google';
  label?: string;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A button that signs in through another account. */
export function SocialButton({ provider, label, onPress, style }: Props) {
  const apple = provider === 'apple';
  const text = label ?? (apple ? 'Continue with Apple' : 'Continue with Google');
  return (
    <PressableScale
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={text}
      style={[styles.button, style]}
    >
      {apple ? <Ionicons name="logo-apple" size={20} color={darkColors.ink} /> : <GoogleGlyph />}
      <Text style={styles.label}>{text}</Text>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    borderWidth: 1,
    borderColor: darkColors.border,
    borderRadius: radius.md,
    backgroundColor: darkColors.cardAlt,
  },
  label: { color: darkColors.ink, fontSize: 15, fontWeight: '700' },
});
