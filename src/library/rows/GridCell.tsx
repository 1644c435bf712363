import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useLineLimit } from '@/ui/largeText';
import { Text } from '@/ui/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { RowPoster } from './RowPoster';
import { deriveStatus } from './rowStatus';

type Props = {
  row: ShowRow;
  onOpen: (row: ShowRow) => void;
  /** The current time, for the status; without it no status shows. */
  statusAt?: Date;
};

/** A poster of a grid with its title. */
export const GridCell = memo(function GridCell({ row, onOpen, statusAt }: Props) {
  return (
    <PressableScale onPress={() => onOpen(row)} hitSlop={0} accessibilityRole="button">
      <RowPoster row={row} />
      {statusAt && <StatusDot row={row} now={statusAt} />}
      <Text
        variant="caption"
        size={12}
        align="center"
        style={styles.title}
        numberOfLines={useLineLimit()}
      >
        {row.title}
      </Text>
    </PressableScale>
  );
});

function StatusDot({ row, now }: { row: ShowRow; now: Date }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { tint, icon, label } = deriveStatus(t, row, now);
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={label}
      style={[styles.dot, { backgroundColor: colors[tint] }]}
    >
      <Icon name={icon} size={10} color={tint === 'primary' ? 'onPrimary' : '#FFFFFF'} />
    </View>
  );
}

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    top: 6,
    left: 6,
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
  },
  title: { marginTop: 6 },
});
