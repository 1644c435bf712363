import { StyleSheet, View } from 'react-native';

import { amountText } from '@/goals/goalProgress';
import { Text } from '@/ui/Text';
import { withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  /** A column is read aloud by its name. */
  data: { label: string; name: string; value: number }[];
  height?: number;
  activeIndex?: number;
};

const MIN_BAR = 6;

export function MiniBarChart({ data, height = 64, activeIndex = -1 }: Props) {
  const { colors } = useTheme();
  const largest = Math.max(1, ...data.map(({ value }) => value));
  return (
    <View style={styles.row}>
      {data.map(({ label, name, value }, index) => (
        <View
          key={index}
          accessible
          role="img"
          aria-label={`${name}: ${amountText(value)}`}
          style={styles.column}
        >
          <View style={[styles.area, { height }]}>
            <View
              style={[
                styles.bar,
                {
                  height: Math.max(MIN_BAR, (value / largest) * height),
                  backgroundColor:
                    index === activeIndex ? colors.primary : withAlpha(colors.gray, 0.45),
                  opacity: value || index === activeIndex ? 1 : 0.4,
                },
              ]}
            />
          </View>
          <Text variant="caption" weight="700" color="gray">
            {label}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  column: { flex: 1, alignItems: 'center', gap: 6 },
  area: { justifyContent: 'flex-end' },
  bar: { width: 10, borderRadius: 5 },
});
