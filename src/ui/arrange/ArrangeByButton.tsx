import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { SCALE } from '@/ui/motion/motion';
import { Text } from '@/ui/Text';

import { type ArrangeDirection, type ArrangeOption, arrangeOptionLabel } from './arrangeOption';

type Props = {
  option: ArrangeOption;
  dir?: ArrangeDirection | null;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** Names how a list is arranged and opens the sheet that changes it. */
export function ArrangeByButton({ option, dir, onPress, style }: Props) {
  const { t } = useTranslation();

  return (
    <PressableScale
      onPress={onPress}
      hitSlop={8}
      scaleTo={SCALE.pressIcon}
      accessibilityRole="button"
      style={[styles.button, style]}
    >
      <Icon name="swap-vertical-outline" size={14} color="gray" />
      <Text variant="caption" size={12.5} color="gray">
        {t('watchlist.arrange.trigger')}
      </Text>
      <Text variant="caption" size={12.5} weight="800" style={styles.option} numberOfLines={1}>
        {arrangeOptionLabel(t, option)}
      </Text>
      {dir && <Icon name={dir === 'asc' ? 'arrow-up' : 'arrow-down'} size={13} color="primary" />}
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', gap: 5, minHeight: 32 },
  option: { flexShrink: 1 },
});
