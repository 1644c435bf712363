import type { ReactNode, Ref } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Chip, type ChipProps } from '@/ui/Chip';
import { IconButton } from '@/ui/IconButton';
import type { IconName } from '@/ui/iconName';
import { Rail } from '@/ui/Rail';
import { SearchField } from '@/ui/SearchField';
import { radius, spacing } from '@/ui/theme';

import type { ViewMode } from './segments';
import type { SearchText } from './useSearchText';

type Props = {
  search: SearchText;
  placeholder: string;
  fieldRef?: Ref<TextInput>;
  /** The buttons after the field. */
  children: ReactNode;
};

/** A segment's search field and the buttons beside it. */
export function Toolbar({ search, placeholder, fieldRef, children }: Props) {
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      <SearchField
        ref={fieldRef}
        value={search.text}
        onChangeText={search.setText}
        placeholder={placeholder}
        clearLabel={t('moviesLibrary.toolbar.clearSearch')}
        style={styles.field}
        inputStyle={styles.input}
      />
      {children}
    </View>
  );
}

type ButtonProps = { icon: IconName; label: string; selected: boolean; onPress: () => void };

/** Opens a panel; filled while that is open or in effect. */
export function PanelButton({ selected, ...button }: ButtonProps) {
  return (
    <IconButton
      {...button}
      size={38}
      iconSize={17}
      color={selected ? 'onPrimary' : 'ink'}
      background={selected ? 'primary' : 'card'}
      accessibilityState={{ selected }}
      style={styles.button}
    />
  );
}

type ToggleProps = { value: ViewMode; onChange: (view: ViewMode) => void; modes?: ViewMode[] };

export function ViewToggle({ value, onChange, modes = ['grid', 'list'] }: ToggleProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.toggle}>
      {modes.map((mode) => (
        <IconButton
          key={mode}
          icon={`${mode}-outline`}
          label={t(`moviesLibrary.toolbar.${mode}View`)}
          size={32}
          iconSize={18}
          color={mode === value ? 'primary' : 'gray'}
          accessibilityState={{ selected: mode === value }}
          onPress={() => onChange(mode)}
        />
      ))}
    </View>
  );
}

/** One row of a panel; it scrolls from edge to edge of the screen. */
export function ChipRow({ chips }: { chips: Pick<ChipProps, 'label' | 'selected' | 'onPress'>[] }) {
  return (
    <Rail gap={spacing.sm} overhang={7} style={styles.chips}>
      {chips.map((chip) => (
        <Chip key={chip.label} {...chip} />
      ))}
    </Rail>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  field: { flex: 1, minWidth: 0 },
  input: { fontSize: 13 },
  button: { borderRadius: radius.md },
  toggle: { flexDirection: 'row' },
  chips: { marginHorizontal: -spacing.lg },
});
