import Ionicons from '@expo/vector-icons/Ionicons';
import { Image } from 'expo-image';
import { Pressable, StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import { radius, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { usePressScale } from '@/ui/usePressScale';
import { useStyles } from '@/ui/useStyles';

import type { Artwork } from './menuActions';

type Props = {
  image: Artwork;
  /** What tells the picture from the others for screen readers. */
  label: string;
  isPoster: boolean;
  columns: number;
  isSelected: boolean;
  onSelect: (path: string) => void;
};

/** One picture of the artwork picker. */
export function ArtworkCell({ image, label, isPoster, columns, isSelected, onSelect }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const press = usePressScale();
  const path = image.file_path;
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={isSelected}
      onPressIn={press.onPressIn}
      onPressOut={press.onPressOut}
      onPress={() => onSelect(path)}
      style={{ width: `${100 / columns}%` }}
    >
      <Animated.View style={[styles.frame, press.animatedStyle]}>
        <Image
          source={posterUrl(path, isPoster ? 'w342' : 'w780')}
          contentFit="cover"
          cachePolicy="memory-disk"
          recyclingKey={path}
          style={[
            styles.image,
            { aspectRatio: isPoster ? 2 / 3 : 16 / 9 },
            isSelected && styles.selected,
          ]}
        />
        {isSelected && (
          <Ionicons name="checkmark-circle" size={20} color={colors.primary} style={styles.mark} />
        )}
      </Animated.View>
    </Pressable>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    frame: { margin: 4 },
    image: { width: '100%', borderRadius: radius.sm, backgroundColor: colors.card },
    selected: { borderWidth: 2, borderColor: colors.primary },
    mark: { position: 'absolute', top: 9, right: 9 },
  });
