import type { ReactNode, Ref } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Chip, type ChipProps } from '@/ui/controls/Chip';
import { IconButton } from '@/ui/controls/IconButton';
import { SearchField } from '@/ui/controls/SearchField';
import { ViewToggle } from '@/ui/controls/ViewToggle';
import type { IconName } from '@/ui/iconName';
import { Rail } from '@/ui/list/Rail';
import { radius, spacing } from '@/ui/theme/theme';

import type { SegmentLayout } from './segments';
import type { SearchText } from './useSearchText';

type Props = Pick<SegmentLayout, 'view' | 'onView'> & {
  search: SearchText;
  placeholder: string;
  fieldRef?: Ref<TextInput>;
  /** The buttons between the field and the view toggle. */
  children?: ReactNode;
};

/** A segment's search field and the buttons beside it. */
export function Toolbar({ search, placeholder, fieldRef, view, onView, children }: Props) {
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
      <ViewToggle modes={['grid', 'list']} activeColor="primary" value={view} onChange={onView} />
    </View>
  );
}

type ButtonProps = { icon: IconName; label: string; selected: boolean; onPress: () => void };

/** Opens a panel; filled while that is open or in effect. */
export function PanelButton({ selected, ...button }: ButtonProps) {
  return (
    <IconButton
      {...button}
      size={34}
      iconSize={17}
      color={selected ? 'onPrimary' : 'ink'}
      background={selected ? 'primary' : 'card'}
      accessibilityState={{ selected }}
      style={styles.button}
    />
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
  input: { fontSize: 12 },
  button: { borderRadius: radius.md },
  chips: { marginHorizontal: -spacing.lg },
});
