import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';

import { Chip, type ChipProps } from './Chip';
import type { IconName } from './iconName';
import { Rail } from './Rail';
import { radius, spacing, type ThemePalette } from './theme';
import { useStyles } from './useStyles';

export type Segment<Key> = { key: Key; label: string; icon?: IconName };

type Props<Key> = {
  segments: readonly Segment<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  /** Names the bar for screen readers. */
  label?: string;
  /** "pills" scroll sideways; "track" divides the width of one bordered box evenly. */
  variant?: 'pills' | 'track';
  height?: number;
  style?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
};

/** Tabs of which exactly one is selected. */
export function SegmentedBar<Key extends string | number>({
  segments,
  value,
  onChange,
  label,
  variant = 'pills',
  height = 34,
  style,
  labelStyle,
}: Props<Key>) {
  const styles = useStyles(getStyles);
  const isTrack = variant === 'track';
  const tabs = segments.map((segment) => (
    <SegmentButton
      key={segment.key}
      segment={segment}
      active={segment.key === value}
      onPress={() => onChange(segment.key)}
      isTrack={isTrack}
      height={height}
      labelStyle={labelStyle}
    />
  ));

  return isTrack ? (
    <View role="tablist" aria-label={label} style={[styles.track, style]}>
      {tabs}
    </View>
  ) : (
    <Rail role="tablist" aria-label={label} gap={4} inset={spacing.md} style={style} overhang={5}>
      {tabs}
    </Rail>
  );
}

type ButtonProps = Pick<ChipProps, 'onPress' | 'height' | 'labelStyle'> & {
  segment: Segment<unknown>;
  active: boolean;
  isTrack: boolean;
};

function SegmentButton({ segment, active, isTrack, labelStyle, ...chip }: ButtonProps) {
  const styles = useStyles(getStyles);
  return (
    <Chip
      {...chip}
      accessibilityRole="tab"
      accessibilityLabel={segment.label}
      label={segment.label}
      icon={segment.icon}
      selected={active}
      variant={isTrack ? 'solid' : 'tinted'}
      style={[
        isTrack ? styles.share : styles.pill,
        active ? !isTrack && styles.selectedPill : styles.idle,
      ]}
      labelStyle={[styles.label, labelStyle]}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    pill: { paddingHorizontal: 13 },
    selectedPill: { borderColor: `${colors.primary}8C`, backgroundColor: `${colors.primary}29` },
    track: {
      flexDirection: 'row',
      padding: 4,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    share: { flex: 1, paddingHorizontal: spacing.xs },
    idle: { borderColor: 'transparent', backgroundColor: 'transparent' },
    label: { fontSize: 13.5, fontWeight: '700' },
  });
