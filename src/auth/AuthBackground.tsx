import { Image } from 'expo-image';
import { LinearGradient } from 'expo-linear-gradient';
import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useKeyboardInset } from '@/ui/insets';
import { darkColors, spacing } from '@/ui/theme';

/** The dark stage of the sign-in screens: a photo that fades into the background. */
export function AuthBackground({ children }: PropsWithChildren) {
  return (
    <View style={styles.stage}>
      <Image
        source={require('../../assets/auth-backdrop.jpg')}
        style={styles.photo}
        contentFit="cover"
        transition={250}
        accessibilityElementsHidden
      />
      <LinearGradient
        colors={['rgba(10,10,12,0.25)', 'rgba(10,10,12,0.72)', darkColors.bg]}
        locations={[0, 0.55, 1]}
        style={styles.photo}
      />
      {children}
    </View>
  );
}

/** The scroll area of both screens: centred, clear of the insets, usable with the keyboard up. */
export function AuthScroll({ children }: PropsWithChildren) {
  const insets = useSafeAreaInsets();
  const marginBottom = useKeyboardInset();
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={{ marginBottom }}
      contentContainerStyle={[
        styles.content,
        { paddingTop: insets.top + spacing.xl, paddingBottom: insets.bottom + spacing.xl },
      ]}
    >
      <View style={styles.column}>{children}</View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, backgroundColor: darkColors.bg },
  photo: { position: 'absolute', top: 0, start: 0, end: 0, height: '62%' },
  content: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: spacing.lg },
  column: { width: '100%', maxWidth: 440, alignSelf: 'center' },
});
