import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type RowProps = { icon: IconName; title: string; subtitle: string };

/** A row of a divided card: a glyph in a circle beside a title and its explanation. */
export function InfoRow({ icon, title, subtitle }: RowProps) {
  const styles = useStyles(getStyles);
  return (
    <View accessible style={styles.row}>
      <View style={styles.circle}>
        <Icon name={icon} size={16} color="primary" />
      </View>
      <RowTexts title={title} subtitle={subtitle} />
    </View>
  );
}

export function RowTexts({ title, subtitle }: Omit<RowProps, 'icon'>) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.texts}>
      <Text size={14.5} weight="800">
        {title}
      </Text>
      <Text size={12.5} color="gray" style={styles.subtitle}>
        {subtitle}
      </Text>
    </View>
  );
}

export function NoteBox({ text }: { text: string }) {
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.row}>
      <Icon name="information-circle-outline" size={18} color="primary" />
      <Text size={12.5} color="gray" style={[styles.texts, styles.subtitle]}>
        {text}
      </Text>
    </Card>
  );
}

type SummaryCell = { icon: IconName; value: number | string; label: string };

type SummaryProps = PropsWithChildren<{ header: string; fileName?: string; cells: SummaryCell[] }>;

/** Figures side by side under a header; the children stand below them. */
export function SummaryCard({ header, fileName, cells, children }: SummaryProps) {
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.summary}>
      <View style={styles.header}>
        <Text size={11.5} weight="800" color="gray" heading={2} style={styles.eyebrow}>
          {header}
        </Text>
        {!!fileName && (
          <Text variant="caption" color="gray" align="end" numberOfLines={1} style={styles.file}>
            {fileName}
          </Text>
        )}
      </View>
      <View style={styles.cells}>
        {cells.map(({ icon, value, label }, index) => (
          <View key={icon} accessible style={[styles.cell, index > 0 && styles.divided]}>
            <Icon name={icon} size={22} color="primary" />
            <Text variant="title">{value.toLocaleString()}</Text>
            <Text size={11} color="gray" align="center">
              {label}
            </Text>
          </View>
        ))}
      </View>
      {children}
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
    circle: {
      width: 34,
      height: 34,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    texts: { flex: 1, gap: 2 },
    subtitle: { lineHeight: 18 },
    summary: { gap: spacing.lg, paddingHorizontal: spacing.xs },
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.md,
    },
    eyebrow: { letterSpacing: 1.4 },
    file: { flex: 1 },
    cells: { flexDirection: 'row' },
    cell: { flex: 1, alignItems: 'center', gap: spacing.xs },
    divided: { borderStartWidth: 1, borderColor: colors.border },
  });
