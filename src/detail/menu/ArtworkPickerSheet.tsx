import Ionicons from '@expo/vector-icons/Ionicons';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { BottomSheet } from '@/ui/BottomSheet';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { ArtworkCell } from './ArtworkCell';
import type { Artwork, ArtworkMode } from './menuActions';

type Props = {
  visible: boolean;
  mode: ArtworkMode;
  images?: Artwork[];
  selectedPath?: string | null;
  onSelect: (path: string) => void;
  onClose: () => void;
};

/** A title's posters or backdrops to choose from. It stays open until the caller closes it. */
export function ArtworkPickerSheet({
  visible,
  mode,
  images = [],
  selectedPath,
  onSelect,
  onClose,
}: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const isPoster = mode === 'poster';
  const title = t(`sheets.libraryMore.${isPoster ? 'choosePoster' : 'chooseBackdrop'}`);

  return (
    <BottomSheet visible={visible} label={title} onClose={onClose} share={0.72}>
      <View style={styles.header}>
        <Text style={styles.title} accessibilityRole="header">
          {title}
        </Text>
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={t('sheets.close')}
          scaleTo={SCALE.pressIcon}
          hitSlop={8}
          onPress={onClose}
        >
          <Ionicons name="close" size={22} color={colors.ink} />
        </PressableScale>
      </View>
      <FlatList
        // A list cannot change its number of columns.
        key={mode}
        data={images}
        numColumns={isPoster ? 3 : 2}
        keyExtractor={(image) => image.file_path}
        contentContainerStyle={styles.grid}
        renderItem={({ item }) => (
          <ArtworkCell
            image={item}
            isPoster={isPoster}
            columns={isPoster ? 3 : 2}
            isSelected={item.file_path === selectedPath}
            onSelect={onSelect}
          />
        )}
      />
    </BottomSheet>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingHorizontal: spacing.lg,
      paddingBottom: spacing.md,
    },
    title: { ...typography.section, color: colors.ink },
    grid: { paddingHorizontal: spacing.md },
  });
