import { Linking, StyleSheet } from 'react-native';

import { tmdbImageUrl } from '@/catalog/images';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Card } from '@/ui/list/Card';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { FilimoAvailability } from './streamingAvailability';

const LOGO_PATH = '/5bajjCwynBYseyzOUxOfbqpQy3t.png';

/** Where the title can be streamed; nothing when it cannot. Persian in both languages. */
export function StreamingCard({ available, filimoUrl }: FilimoAvailability) {
  const styles = useStyles(getStyles);
  if (!available || !filimoUrl) return null;
  return (
    <Card style={styles.card}>
      <Text size={15} weight="800" style={styles.heading} heading={2}>
        کجا ببینیم
      </Text>
      <PressableScale
        accessibilityRole="link"
        accessibilityLabel="Filimo"
        onPress={() => Linking.openURL(filimoUrl).catch(() => {})}
        style={styles.service}
      >
        <FrameImage
          source={tmdbImageUrl(LOGO_PATH, 'w342')}
          contentFit="contain"
          style={styles.logo}
        />
      </PressableScale>
    </Card>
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
    },
    heading: { alignSelf: 'stretch' },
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
