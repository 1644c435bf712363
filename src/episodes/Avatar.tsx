import { Image } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';

import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = { url?: string | null; name?: string | null; size?: number };

export function initials(name: string | null | undefined): string {
  return name ? name.trim().charAt(0).toUpperCase() : '?';
}

/** A member's picture, or the first letter of their name. */
export function Avatar({ url, name, size = 34 }: Props) {
  const styles = useStyles(getStyles);
  const circle = { width: size, height: size, borderRadius: size / 2 };
  if (url) {
    return <Image source={url} recyclingKey={url} cachePolicy="memory-disk" style={circle} />;
  }
  return (
    <View style={[styles.plain, circle]}>
      <Text style={[styles.initial, { fontSize: size * 0.4 }]}>{initials(name)}</Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    plain: {
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.cardAlt,
    },
    initial: { fontWeight: '800', color: colors.gray },
  });
