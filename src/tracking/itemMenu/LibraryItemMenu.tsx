import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { closeSheetThen } from '@/ui/sheet/closeSheetThen';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { ArtworkPickerSheet } from './ArtworkPickerSheet';
import {
  type ArtworkMode,
  type LibraryMenuAction,
  libraryMenuActions,
  type MenuOptions,
} from './menuActions';

type Props = MenuOptions & {
  visible: boolean;
  onClose: () => void;
  /** The pictures shown now, marked in the picker. */
  posterPath?: string | null;
  backdropPath?: string | null;
  onSelectPoster?: (path: string) => void;
  onSelectBackdrop?: (path: string) => void;
};

/** Further actions on one title. The caller's callbacks do the work. */
export function LibraryItemMenu(props: Props) {
  const { visible, onClose, posters = [], backdrops = [] } = props;
  const { t } = useTranslation();
  const [mode, setMode] = useState<ArtworkMode>('poster');
  const [isPicking, setPicking] = useState(false);
  const isPoster = mode === 'poster';

  function pickArtwork(wanted: ArtworkMode) {
    setMode(wanted);
    setPicking(true);
  }
  function selectArtwork(path: string) {
    (isPoster ? props.onSelectPoster : props.onSelectBackdrop)?.(path);
    setPicking(false);
  }

  return (
    <>
      <BottomSheet
        visible={visible}
        label={t('sheets.libraryMore.title')}
        onClose={onClose}
        dim={0.5}
        gap={4}
      >
        <View style={styles.rows}>
          {libraryMenuActions(t, props, pickArtwork).map((action) => (
            <MenuRow
              key={action.key}
              action={action}
              onPress={() => closeSheetThen(onClose, action.onPress)}
            />
          ))}
        </View>
      </BottomSheet>
      {/* Outside the menu, because it opens after the menu has closed. */}
      <ArtworkPickerSheet
        visible={isPicking}
        mode={mode}
        images={isPoster ? posters : backdrops}
        selectedPath={isPoster ? props.posterPath : props.backdropPath}
        onSelect={selectArtwork}
        onClose={() => setPicking(false)}
      />
    </>
  );
}

function MenuRow({ action, onPress }: { action: LibraryMenuAction; onPress: () => void }) {
  const color = action.destructive ? 'danger' : 'ink';
  return (
    <OptionRow
      label={action.label}
      color={color}
      leading={<Icon name={action.icon} size={19} color={color} />}
      trailing={
        !action.enabled && (
          <Text size={10.5} weight="400" color="gray">
            {action.disabledHint}
          </Text>
        )
      }
      disabled={!action.enabled}
      onPress={onPress}
      style={[styles.row, !action.enabled && styles.disabled]}
      labelStyle={styles.label}
    />
  );
}

const styles = StyleSheet.create({
  rows: { paddingHorizontal: spacing.lg, paddingBottom: 10 },
  row: { gap: spacing.md + 2, paddingHorizontal: spacing.xs, borderWidth: 0 },
  disabled: { opacity: 0.35 },
  label: { fontSize: 14, fontWeight: '800' },
});
