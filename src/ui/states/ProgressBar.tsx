import { type StyleProp, View, type ViewStyle } from 'react-native';

import { clampShare } from '@/ui/rings/statRings';
import { type Color, resolveColor } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  /** From 0 to 1. */
  progress: number | null | undefined;
  /** Names it for screen readers. Without it they skip the bar, as a text beside it says the same. */
  label?: string;
  height?: number;
  color?: Color;
  trackColor?: Color;
  style?: StyleProp<ViewStyle>;
};

export function ProgressBar({
  progress,
  label,
  height = 6,
  color = 'primary',
  trackColor = 'border',
  style,
}: Props) {
  const { colors } = useTheme();
  const percent = clampShare(progress) * 100;
  const bar = { height, borderRadius: height / 2 };
  return (
    <View
      {...(label && {
        accessible: true,
        role: 'progressbar',
        'aria-label': label,
        'aria-valuemin': 0,
        'aria-valuemax': 100,
        'aria-valuenow': Math.round(percent),
      })}
      style={[
        bar,
        { overflow: 'hidden', backgroundColor: resolveColor(colors, trackColor) },
        style,
      ]}
    >
      <View style={[bar, { width: `${percent}%`, backgroundColor: resolveColor(colors, color) }]} />
    </View>
  );
}
