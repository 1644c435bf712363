import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';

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
    <Button
      variant="secondary"
      icon={apple ? <Icon name="logo-apple" /> : <GoogleGlyph />}
      label={text}
      onPress={onPress}
      style={[styles.button, style]}
      labelStyle={styles.label}
    />
  );
}

const styles = StyleSheet.create({ button: { minHeight: 50, gap: 10 }, label: { fontSize: 15 } });
