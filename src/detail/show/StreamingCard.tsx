import { Image } from 'expo-image';
import { Linking, StyleSheet, Text, View } from 'react-native';

import { tmdbImageUrl } from '@/catalog/images';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import type { FilimoAvailability } from './streamingAvailability';

const LOGO_PATH = '/5bajjCwynBYseyzOUxOfbqpQy3t.png';

/** Where the title can be streamed; nothing when it cannot. Persian in both languages. */
export function StreamingCard({ available, filimoUrl }: FilimoAvailability) {
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  if (!available || !filimoUrl) return null;
  return (
    <View style={styles.card}>
      <Text style={[styles.heading, { textAlign }]} accessibilityRole="header">
        کجا ببینیم
      </Text>
      <PressableScale
        accessibilityRole="link"
        accessibilityLabel="Filimo"
        onPress={() => Linking.openURL(filimoUrl).catch(() => {})}
        style={styles.service}
      >
        <Image source={tmdbImageUrl(LOGO_PATH, 'w342')} contentFit="contain" style={styles.logo} />
      </PressableScale>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      alignItems: 'flex-start',
      gap: spacing.md,
      marginTop: spacing.xl,
      marginHorizontal: spacing.lg,
      padding: spacing.md + 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    heading: { alignSelf: 'stretch', fontSize: 15, fontWeight: '800', color: colors.ink },
    service: {
      width: 132,
      height: 62,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: '#FFFFFF',
    },
    logo: { width: 100, height: 30 },
  });
