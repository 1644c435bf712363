import { StyleSheet, View } from 'react-native';

import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { barScale, type StatsBar } from './statsRules';

const VALUE_HEIGHT = 14;
/** What a column needs beside its bar's track. */
const TEXTS_HEIGHT = 36;
const MIN_BAR_SHARE = 0.06;

export function WatchStatsBarChart({ data, height = 140 }: { data: StatsBar[]; height?: number }) {
  const styles = useStyles(getStyles);
  const { top, gridLines } = barScale(data.map((bar) => bar.value));
  const track = height - TEXTS_HEIGHT;
  return (
    <View style={styles.plot}>
      {gridLines.map((value) => (
        <View
          key={value}
          style={[styles.gridLine, { top: VALUE_HEIGHT + spacing.xs + (1 - value / top) * track }]}
        />
      ))}
      {/* Enlarged texts would not fit into the columns. */}
      {data.map(({ label, sublabel, value }) => (
        <View
          key={label}
          accessible
          role="img"
          aria-label={`${[label, sublabel].join(' ').trim()}: ${value}`}
          style={styles.column}
        >
          <Text
            size={10}
            weight="800"
            color="primary"
            maxFontSizeMultiplier={1}
            style={styles.value}
          >
            {value > 0 ? value : ''}
          </Text>
          <View style={[styles.track, { height: track }]}>
            {value > 0 && (
              <View
                style={[styles.bar, { height: Math.max(value / top, MIN_BAR_SHARE) * track }]}
              />
            )}
          </View>
          <Text size={10.5} weight="700" numberOfLines={1} maxFontSizeMultiplier={1}>
            {label}
          </Text>
          {!!sublabel && (
            <Text size={10} color="gray" numberOfLines={1} maxFontSizeMultiplier={1}>
              {sublabel}
            </Text>
          )}
        </View>
      ))}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    // No gap between the columns: on a narrow phone a Persian weekday needs the whole width.
    plot: { flexDirection: 'row', marginHorizontal: -spacing.sm },
    gridLine: {
      position: 'absolute',
      start: spacing.sm,
      end: spacing.sm,
      height: StyleSheet.hairlineWidth,
      backgroundColor: colors.border,
      opacity: 0.55,
    },
    column: { flex: 1, alignItems: 'center' },
    value: { height: VALUE_HEIGHT, lineHeight: VALUE_HEIGHT },
    track: { justifyContent: 'flex-end', marginTop: spacing.xs, marginBottom: spacing.sm },
    bar: {
      width: 14,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
      boxShadow: `0 0 8px ${withAlpha(colors.primary, 0.35)}`,
    },
  });
