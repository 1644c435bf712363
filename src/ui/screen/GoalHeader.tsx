import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { spacing } from '@/ui/theme/theme';

import { ScreenHeader } from './ScreenHeader';

type Props = { title: string; onBack?: () => void; right?: ReactNode };

/** A header with a centred title; the first child of a `Screen`. */
export function GoalHeader({ right, ...header }: Props) {
  return (
    <ScreenHeader {...header} centered style={styles.row} titleStyle={styles.title}>
      {right}
    </ScreenHeader>
  );
}

const styles = StyleSheet.create({ row: { paddingBottom: spacing.md }, title: { fontSize: 17 } });
