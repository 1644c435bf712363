import { ScrollView, StyleSheet, Text } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import { getWatchlistSegments, type LibrarySegment, type ShowSegmentKey } from './segments';

const HIT_SLOP = { top: 10, bottom: 10, left: 4, right: 4 };

type Props = { active: ShowSegmentKey; onSelect: (key: ShowSegmentKey) => void };

/** The library's segments, side by side. */
export function SegmentBar({ active, onSelect }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <ScrollView
      horizontal
      role="tablist"
      aria-label={t('watchlist.aria.shows')}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.bar}
      contentContainerStyle={styles.segments}
    >
      {getWatchlistSegments(t).map((segment) => (
        <SegmentButton
          key={segment.key}
          seg={segment}
          active={segment.key === active}
          onPress={() => onSelect(segment.key)}
        />
      ))}
    </ScrollView>
  );
}

type ButtonProps = { seg: LibrarySegment; active: boolean; onPress: () => void };

function SegmentButton({ seg, active, onPress }: ButtonProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      onPress={onPress}
      hitSlop={HIT_SLOP}
      accessibilityRole="tab"
      accessibilityLabel={seg.label}
      accessibilityState={{ selected: active }}
      style={[styles.segment, active && styles.active]}
    >
      <Text style={[styles.label, active && styles.activeLabel]}>{seg.label}</Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    bar: { flexGrow: 0, flexShrink: 0 },
    segments: { gap: 4, paddingHorizontal: spacing.md, paddingBottom: spacing.sm },
    segment: {
      justifyContent: 'center',
      height: 34,
      paddingHorizontal: 13,
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: radius.pill,
    },
    active: {
      borderColor: 'rgba(246, 197, 28, 0.55)',
      backgroundColor: 'rgba(247, 200, 29, 0.16)',
    },
    label: { ...typography.body, fontWeight: '700', color: colors.gray },
    activeLabel: { color: colors.primary },
  });
