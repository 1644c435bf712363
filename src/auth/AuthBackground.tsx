import { LinearGradient } from 'expo-linear-gradient';
import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { FrameImage } from '@/ui/pictures/FrameImage';
import { Screen } from '@/ui/screen/Screen';
import { darkColors, spacing } from '@/ui/theme/theme';
import { AlwaysDark } from '@/ui/theme/ThemeProvider';

/** The backdrop of the sign-in screens, dark in both themes: a photo that fades out. */
export function AuthBackground({ children }: PropsWithChildren) {
  return (
    <AlwaysDark>
      <Screen edgeToEdge>
        <FrameImage
          source={require('../../assets/auth-backdrop.jpg')}
          style={styles.photo}
          transition={250}
        />
        <LinearGradient
          colors={['rgba(10,10,12,0.25)', 'rgba(10,10,12,0.72)', darkColors.bg]}
          locations={[0, 0.55, 1]}
          style={styles.photo}
        />
        {children}
      </Screen>
    </AlwaysDark>
  );
}

/** The scroll area of both screens: centred, clear of the insets, usable with the keyboard up. */
export function AuthScroll({ children }: PropsWithChildren) {
  const insets = useSafeAreaInsets();
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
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
  photo: { position: 'absolute', top: 0, start: 0, end: 0, height: '62%' },
  content: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: spacing.lg },
  column: { width: '100%', maxWidth: 440, alignSelf: 'center' },
});
