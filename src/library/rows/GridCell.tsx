import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';
import { PressableScale } from '@/ui/PressableScale';
import { type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { RowPoster } from './RowPoster';
import { deriveStatus } from './rowStatus';

type Props = {
  row: ShowRow;
  onOpen: (row: ShowRow) => void;
  /** The time that the status goes by; without it no status shows. */
  statusAt?: Date;
};

/** A poster of a grid with its title. */
export const GridCell = memo(function GridCell({ row, onOpen, statusAt }: Props) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale onPress={() => onOpen(row)} hitSlop={0} accessibilityRole="button">
      <RowPoster row={row} style={styles.poster} />
      {statusAt && <StatusDot row={row} now={statusAt} />}
      <Text style={styles.title} numberOfLines={1}>
        {row.title}
      </Text>
    </PressableScale>
  );
});

function StatusDot({ row, now }: { row: ShowRow; now: Date }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { tint, icon, label } = deriveStatus(t, row, now);
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={label}
      style={[styles.dot, { backgroundColor: colors[tint] }]}
    >
      <Ionicons name={icon} size={10} color={tint === 'primary' ? colors.onPrimary : '#FFFFFF'} />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    poster: { width: '100%', aspectRatio: 2 / 3 },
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
    title: {
      ...typography.caption,
      marginTop: 6,
      fontSize: 12,
      textAlign: 'center',
      color: colors.ink,
    },
  });
