import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import type { ShowRow } from '@/library/showRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useShortLines } from '@/ui/largeText';
import { rowCard } from '@/ui/list/rowCard';
import { Text } from '@/ui/Text';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { RowPoster } from './RowPoster';

/** Between the parts of a line of texts. */
export const JOINER = '  •  ';

type Props = {
  row: ShowRow;
  onOpen: (row: ShowRow) => void;
  /** At the end of the title's line. */
  badge?: ReactNode;
  /** The lines under the title. */
  children?: ReactNode;
};

/** A row of a list: poster, title, some lines; all of it opens the title. */
export function RowFrame({ row, onOpen, badge, children }: Props) {
  const styles = useStyles(getStyles);
  const hasShortLines = useShortLines();
  return (
    <PressableScale
      onPress={() => onOpen(row)}
      hitSlop={0}
      accessibilityRole="button"
      style={styles.row}
    >
      <RowPoster row={row} width={56} height={84} />
      <View style={styles.texts}>
        <View style={[styles.heading, hasShortLines && styles.wrapping]}>
          <Text size={15} weight="700" style={styles.title} numberOfLines={1}>
            {row.title}
          </Text>
          {badge}
        </View>
        {children}
      </View>
      <Icon name={CHEVRON_FORWARD} size={18} color="gray" />
    </PressableScale>
  );
}

type LineProps = { children: string | null | undefined; strong?: boolean };

/** A text under a row's title, which wraps where it can hold a date; nothing at all without a text. */
export function RowLine({ children, strong = false }: LineProps) {
  const styles = useStyles(getStyles);
  if (!children) return null;
  return (
    <Text
      variant="caption"
      size={12}
      color={strong ? 'ink' : 'gray'}
      style={styles.line}
      numberOfLines={strong ? 1 : 2}
    >
      {children}
    </Text>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: rowCard(colors),
    // Texts shrink to their content, so a cut one keeps its ellipsis in either direction.
    texts: { flex: 1, minWidth: 0, alignItems: 'flex-start', gap: 4 },
    heading: { flexDirection: 'row', alignItems: 'center', gap: 8, maxWidth: '100%' },
    // The badge moves below a title that would be cut to a few letters beside it.
    wrapping: { flexWrap: 'wrap', rowGap: 2 },
    title: { flexShrink: 1 },
    line: { maxWidth: '100%' },
  });
