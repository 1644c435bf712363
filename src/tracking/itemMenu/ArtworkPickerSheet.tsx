import { FlatList, StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Poster } from '@/ui/pictures/Poster';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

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
  const styles = useStyles(getStyles);
  const isPoster = mode === 'poster';
  const title = t(`sheets.libraryMore.${isPoster ? 'choosePoster' : 'chooseBackdrop'}`);

  return (
    <BottomSheet visible={visible} label={title} onClose={onClose} share={0.72}>
      <SheetHeader title={title} onClose={onClose} />
      <FlatList
        // A list cannot change its number of columns.
        key={mode}
        data={images}
        numColumns={isPoster ? 3 : 2}
        keyExtractor={(image) => image.file_path}
        contentContainerStyle={styles.grid}
        renderItem={({ item, index }) => (
          <ArtworkCell
            image={item}
            label={`${index + 1} / ${images.length}`}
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

type ArtworkCellProps = {
  image: Artwork;
  /** What tells the picture from the others for screen readers. */
  label: string;
  isPoster: boolean;
  columns: number;
  isSelected: boolean;
  onSelect: (path: string) => void;
};

/** One picture of the artwork picker. */
function ArtworkCell({ image, label, isPoster, columns, isSelected, onSelect }: ArtworkCellProps) {
  const styles = useStyles(getStyles);
  const path = image.file_path;
  return (
    <PressableScale
      accessibilityRole="radio"
      accessibilityLabel={label}
      accessibilityState={{ checked: isSelected }}
      hitSlop={0}
      onPress={() => onSelect(path)}
      outerStyle={{ width: `${100 / columns}%` }}
      style={styles.frame}
    >
      <Poster
        uri={posterUrl(path, isPoster ? 'w342' : 'w780')}
        aspectRatio={isPoster ? 2 / 3 : 16 / 9}
        recyclingKey={path}
        style={isSelected && styles.selected}
      />
      {isSelected && <Icon name="checkmark-circle" color="primary" style={styles.mark} />}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    grid: { paddingHorizontal: spacing.md },
    frame: { margin: 4 },
    selected: { borderWidth: 2, borderColor: colors.primary },
    mark: { position: 'absolute', top: 9, right: 9 },
  });
