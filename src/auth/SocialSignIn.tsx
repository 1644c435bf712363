import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';

import { AuthDivider } from './AuthDivider';
import { SocialButton } from './SocialButton';

/** The other sign-in methods. Signing in with Apple is not offered yet: its button does nothing. */
export function SocialSignIn({ onGoogle }: { onGoogle: () => void }) {
  const { t } = useTranslation();
  return (
    <View style={styles.ways}>
      <AuthDivider label={t('login.orContinueWith')} />
      <SocialButton provider="apple" label={t('login.continueWithApple')} />
      <SocialButton provider="google" label={t('login.continueWithGoogle')} onPress={onGoogle} />
    </View>
  );
}

const styles = StyleSheet.create({ ways: { gap: 10 } });
