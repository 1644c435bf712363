import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';

import { IconButton } from './IconButton';
import type { Color } from './theme';

export type ViewMode = 'grid' | 'list';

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
          size={32}
          iconSize={18}
          color={mode === value ? activeColor : 'gray'}
          accessibilityState={{ selected: mode === value }}
          onPress={() => onChange(mode)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row' } });
