import { ScrollView, StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  arrangeDirLabel,
  type ArrangeDirection,
  type ArrangeOption,
  arrangeOptionLabel,
  isDirectional,
} from './arrangeOption';

type Direction = ArrangeDirection | null | undefined;

type Props = {
  visible: boolean;
  activeKey: string;
  activeDir?: Direction;
  onSelect: (key: string) => void;
  onToggleDirection: () => void;
  onClose: () => void;
  options: ArrangeOption[];
  title?: string;
};

/** Where the member picks how a list is arranged. It stays open until the screen closes it. */
export function ArrangeBySheet({
  visible,
  activeKey,
  activeDir,
  onSelect,
  onToggleDirection,
  onClose,
  options,
  title,
}: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const heading = title ?? t('watchlist.arrange.title');

  return (
    <BottomSheet visible={visible} label={heading} onClose={onClose}>
      <SheetHeader title={heading} onClose={onClose} />
      <ScrollView contentContainerStyle={styles.options}>
        {options.map((option) => {
          const active = option.key === activeKey;
          const flips = active && isDirectional(option);
          return (
            <ArrangeOptionRow
              key={option.key}
              option={option}
              active={active}
              dir={activeDir}
              onPress={() => (flips ? onToggleDirection() : onSelect(option.key))}
            />
          );
        })}
        <Text variant="caption" color="gray" align="center" style={styles.hint}>
          {t('watchlist.arrange.hint')}
        </Text>
      </ScrollView>
    </BottomSheet>
  );
}

type RowProps = { option: ArrangeOption; active: boolean; dir: Direction; onPress: () => void };

function ArrangeOptionRow({ option, active, dir, onPress }: RowProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <OptionRow
      icon={option.icon}
      label={arrangeOptionLabel(t, option)}
      caption={active ? arrangeDirLabel(t, option, dir) : null}
      selected={active}
      onPress={onPress}
      style={styles.option}
      trailing={
        active && isDirectional(option) ? (
          <View style={styles.arrow}>
            <Icon name={dir === 'asc' ? 'arrow-up' : 'arrow-down'} size={14} color="onPrimary" />
          </View>
        ) : undefined
      }
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    options: { paddingHorizontal: spacing.md, gap: 2 },
    option: { minHeight: 56 },
    arrow: {
      paddingHorizontal: 10,
      paddingVertical: 4,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
    hint: { marginTop: spacing.md },
  });
