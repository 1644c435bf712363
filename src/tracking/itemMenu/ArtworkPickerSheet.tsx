import { FlatList, StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { spacing } from '@/ui/theme';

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

const styles = StyleSheet.create({ grid: { paddingHorizontal: spacing.md } });
