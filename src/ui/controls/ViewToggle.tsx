import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { Color } from '@/ui/theme/theme';

import { touchSlop } from './controlLayout';
import { IconButton } from './IconButton';

export type ViewMode = 'grid' | 'list';

const SIZE = 32;

type Props = {
  value: ViewMode;
  onChange: (view: ViewMode) => void;
  modes?: ViewMode[];
  activeColor?: Color;
  labelOf?: (mode: ViewMode) => string;
};

/** Switches a list between rows and a grid of posters. */
export function ViewToggle(props: Props) {
  const { value, onChange, modes = ['list', 'grid'], activeColor = 'ink' } = props;
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      {modes.map((mode) => (
        <IconButton
          key={mode}
          icon={`${mode}-outline`}
          label={props.labelOf?.(mode) ?? t(`watchlist.view.${mode}`)}
          size={SIZE}
          iconSize={18}
          // The buttons touch each other.
          hitSlop={touchSlop(SIZE)}
          color={mode === value ? activeColor : 'gray'}
          accessibilityState={{ selected: mode === value }}
          onPress={() => onChange(mode)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row' } });
