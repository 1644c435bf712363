import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, G, Line, Path } from 'react-native-svg';

import { useTranslation } from '@/i18n/useTranslation';
import { isLayoutRightToLeft } from '@/platform/layoutDirection';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { localizedWeekLabel } from './statsPeriods';
import { COMPARED_WEEKS, type StatsLine } from './statsRules';

const CURVE_COLORS: Partial<Record<string, string>> = {
  this: '#F7C81D',
  last: '#8E8E99',
  before: '#4A4A55',
};

const PLOT = { side: 8, top: 12, bottom: 126, height: 114 };
const DRAWING_HEIGHT = 134;
const LABEL_WIDTH = 48;

/** The months' first weeks as curves. Time runs in the reading direction, as in the bar chart. */
export function WatchStatsLineChart({ lines }: { lines: StatsLine[] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Drawn at the measured width: a stretched view box would turn the dots into ellipses.
  const [width, setWidth] = useState(320);
  const max = Math.max(1, ...lines.flatMap((line) => line.values));
  const colorOf = (line: StatsLine) => CURVE_COLORS[line.key] ?? colors.gray;
  const pointsOf = ({ values }: StatsLine) =>
    values.map((value, index) => {
      const share = values.length > 1 ? index / (values.length - 1) : 0.5;
      return {
        x: PLOT.side + (isLayoutRightToLeft() ? 1 - share : share) * (width - 2 * PLOT.side),
        y: PLOT.bottom - (value / max) * PLOT.height,
      };
    });

  return (
    <View onLayout={(event) => setWidth(event.nativeEvent.layout.width)}>
      <View
        accessible
        role="img"
        aria-label={lines.map((line) => `${line.label}: ${line.values.join(', ')}`).join('. ')}
      >
        <Svg width="100%" height={DRAWING_HEIGHT}>
          {[0, 0.5, 1].map((share) => (
            <Line
              key={share}
              x1={PLOT.side}
              x2={width - PLOT.side}
              y1={PLOT.top + share * PLOT.height}
              y2={PLOT.top + share * PLOT.height}
              stroke={colors.border}
              opacity={0.6}
            />
          ))}
          {lines.map((line) => (
            <Curve
              key={line.key}
              points={pointsOf(line)}
              color={colorOf(line)}
              isBold={line.key === 'this'}
            />
          ))}
        </Svg>
      </View>
      {/* The label of the chart names them, too. */}
      <View aria-hidden style={styles.axis}>
        {Array.from({ length: COMPARED_WEEKS }, (_, index) => (
          <Text key={index} size={10} weight="600" color="gray" align="center" style={styles.label}>
            {localizedWeekLabel(t, index)}
          </Text>
        ))}
      </View>
      <View aria-hidden style={styles.legend}>
        {lines.map((line) => (
          <View key={line.key} style={styles.legendItem}>
            <View style={[styles.dot, { backgroundColor: colorOf(line) }]} />
            <Text variant="caption" color="gray">
              {line.label}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

type CurveProps = { points: { x: number; y: number }[]; color: string; isBold: boolean };

function Curve({ points, color, isBold }: CurveProps) {
  const path = points.map(
    ({ x, y }, index) => `${index ? 'L' : 'M'}${x.toFixed(1)} ${y.toFixed(1)}`,
  );
  return (
    <G>
      <Path
        d={path.join(' ')}
        fill="none"
        stroke={color}
        strokeWidth={isBold ? 2.5 : 2}
        strokeLinejoin="round"
        strokeLinecap="round"
      />
      {points.map(({ x, y }, index) => (
        <Circle key={index} cx={x} cy={y} r={isBold ? 4 : 3} fill={color} />
      ))}
    </G>
  );
}

const styles = StyleSheet.create({
  axis: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    marginHorizontal: PLOT.side - LABEL_WIDTH / 2,
  },
  label: { width: LABEL_WIDTH },
  legend: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: spacing.lg,
    rowGap: spacing.xs,
    marginTop: spacing.md,
  },
  legendItem: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
