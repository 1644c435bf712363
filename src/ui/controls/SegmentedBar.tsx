import { useEffect, useEffectEvent, useRef } from 'react';
import {
  type LayoutChangeEvent,
  type ScrollView,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';

import { centerInStrip, type TabLayout } from '@/platform/centerInStrip';
import { useAppWidth } from '@/platform/useAppWidth';
import type { IconName } from '@/ui/iconName';
import { Rail } from '@/ui/list/Rail';
import { useReduceMotion } from '@/ui/motion/useReduceMotion';
import {
  type Color,
  radius,
  resolveColor,
  spacing,
  type ThemePalette,
  withAlpha,
} from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { Chip, type ChipProps } from './Chip';
import { touchSlop } from './controlLayout';

export type Segment<Key> = { key: Key; label: string; icon?: IconName };

const DENSE_BELOW = 400;

type Variant = 'pills' | 'track' | 'capsule' | 'underline' | 'boxes';

type Props<Key> = {
  segments: readonly Segment<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  /** Names the bar for screen readers. */
  label?: string;
  /**
   * "pills" scroll sideways; the others share the width evenly, "track" and its tinted twin
   * "capsule" inside one bordered box.
   */
  variant?: Variant;
  /** Lets underlined tabs keep their own widths and scroll too. */
  scrolls?: boolean;
  height?: number;
  /** Of the selected tab where it is underlined; the primary colour by default. */
  selectedColor?: Color;
  style?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  selectedLabelStyle?: StyleProp<TextStyle>;
};

/** Tabs of which exactly one is selected. */
export function SegmentedBar<Key extends string | number>({
  segments,
  value,
  onChange,
  label,
  variant = 'pills',
  scrolls = false,
  height = 34,
  selectedColor = 'primary',
  style,
  labelStyle,
  selectedLabelStyle,
}: Props<Key>) {
  const styles = useStyles(getStyles);
  const isRail = variant === 'pills' || scrolls;
  // So that five tabs still fit on a small phone.
  const isDense = useAppWidth() < DENSE_BELOW && scrolls;
  const { rail, onTabLayout } = useSelectedTabInView(value);
  const tabs = segments.map((segment) => (
    <SegmentButton
      key={segment.key}
      segment={segment}
      active={segment.key === value}
      onPress={() => onChange(segment.key)}
      onLayout={isRail ? (event) => onTabLayout(segment.key, event) : undefined}
      variant={variant}
      ownWidth={scrolls && (isDense ? styles.dense : styles.narrow)}
      height={height}
      selectedColor={selectedColor}
      labelStyle={[
        isDense && styles.denseLabel,
        labelStyle,
        segment.key === value && selectedLabelStyle,
      ]}
    />
  ));

  return !isRail ? (
    <View
      role="tablist"
      aria-label={label}
      style={[styles[variant === 'capsule' ? 'track' : variant], style]}
    >
      {tabs}
    </View>
  ) : (
    <Rail
      ref={rail}
      role="tablist"
      aria-label={label}
      gap={isDense ? 0 : 4}
      inset={isDense ? spacing.sm : spacing.md}
      style={style}
      overhang={5}
    >
      {tabs}
    </Rail>
  );
}

/** Centres the selected tab in its rail: at once when it is laid out, gliding when it is chosen. */
function useSelectedTabInView<Key>(selected: Key) {
  const rail = useRef<ScrollView>(null);
  const layouts = useRef(new Map<Key, TabLayout>());
  const reduceMotion = useReduceMotion();
  const glideTo = useEffectEvent((key: Key) => {
    const layout = layouts.current.get(key);
    if (layout) centerInStrip(rail.current, layout, !reduceMotion);
  });
  useEffect(() => glideTo(selected), [selected]);

  function onTabLayout(key: Key, { nativeEvent }: LayoutChangeEvent) {
    layouts.current.set(key, nativeEvent);
    if (key === selected) centerInStrip(rail.current, nativeEvent);
  }
  return { rail, onTabLayout };
}

type ButtonProps = Pick<ChipProps, 'onPress' | 'onLayout' | 'labelStyle'> & {
  height: number;
  segment: Segment<unknown>;
  active: boolean;
  variant: Variant;
  /** For tabs that keep their own widths. */
  ownWidth: StyleProp<ViewStyle>;
  selectedColor: Color;
};

function SegmentButton({
  segment,
  active,
  variant,
  ownWidth,
  selectedColor,
  labelStyle,
  ...chip
}: ButtonProps) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const color = resolveColor(colors, selectedColor);
  const look = {
    pills: [styles.pill, active ? styles.selectedPill : styles.idle],
    track: [styles.share, !active && styles.idle],
    capsule: [styles.share, active ? styles.selectedPill : styles.idle],
    underline: [
      ownWidth || styles.share,
      styles.idle,
      styles.underlined,
      active && { borderColor: color },
    ],
    boxes: [styles.share, styles.box, active && styles.selected],
  }[variant];
  return (
    <Chip
      {...chip}
      hitSlop={touchSlop(chip.height)}
      accessibilityRole="tab"
      label={segment.label}
      icon={segment.icon}
      selected={active}
      variant={variant === 'track' ? 'solid' : 'tinted'}
      haptic={variant === 'boxes'}
      style={look}
      labelStyle={[
        styles.label,
        variant === 'boxes' && !active && styles.ink,
        variant === 'underline' && active && { color },
        labelStyle,
      ]}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    pill: { paddingHorizontal: 13 },
    selectedPill: {
      borderColor: withAlpha(colors.primary, 0.55),
      backgroundColor: withAlpha(colors.primary, 0.16),
    },
    track: {
      flexDirection: 'row',
      padding: 4,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    underline: { flexDirection: 'row', borderBottomWidth: 1, borderColor: colors.border },
    underlined: { borderWidth: 0, borderBottomWidth: 2.5, borderRadius: 0 },
    narrow: { paddingHorizontal: 7 },
    dense: { paddingHorizontal: 5 },
    denseLabel: { fontSize: 13 },
    boxes: { flexDirection: 'row', gap: spacing.sm },
    box: { borderWidth: 1.5, borderRadius: radius.md, backgroundColor: colors.cardAlt },
    selected: { borderColor: colors.primary },
    ink: { color: colors.ink },
    share: { flex: 1, paddingHorizontal: spacing.xs },
    idle: { borderColor: 'transparent', backgroundColor: 'transparent' },
    label: { fontSize: 13.5, fontWeight: '700' },
  });
