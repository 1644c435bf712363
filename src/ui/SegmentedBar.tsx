import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';

import { Chip } from './Chip';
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
  const tabs = segments.map(({ key, label: text, icon }) => (
    <Chip
      key={key}
      accessibilityRole="tab"
      accessibilityLabel={text}
      label={text}
      icon={icon}
      height={height}
      selected={key === value}
      onPress={() => onChange(key)}
      variant={isTrack ? 'solid' : 'tinted'}
      style={[
        isTrack ? styles.share : styles.pill,
        key === value ? !isTrack && styles.selectedPill : styles.idle,
      ]}
      labelStyle={[styles.label, labelStyle]}
    />
  ));

  return isTrack ? (
    <View role="tablist" aria-label={label} style={[styles.track, style]}>
      {tabs}
    </View>
  ) : (
    <Rail
      role="tablist"
      aria-label={label}
      gap={4}
      inset={spacing.md}
      style={[styles.rail, style]}
      contentContainerStyle={styles.pills}
    >
      {tabs}
    </Rail>
  );
}

// A scroll view clips touches and focus rings, so it reaches this far beyond the pills.
const OVERHANG = 5;

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    rail: { marginVertical: -OVERHANG },
    pills: { paddingVertical: OVERHANG },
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
