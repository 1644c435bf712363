import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { clamp } from '@/core/values/clamp';
import { formatCompact } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { StatRing } from '@/ui/rings/StatRing';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  /** From 0 to 100; without it the ring is empty and stands alone. */
  score?: number | null;
  voteCount?: number | null;
  /** The ring's diameter; every other measure follows from it. */
  size?: number;
  style?: StyleProp<ViewStyle>;
};

const formatVotes = (count: number | null | undefined) =>
  count == null ? '' : formatCompact(count);

/** The members' score as a ring around the logo. */
export function VondrelScore({ score, voteCount, size = 30, style }: Props) {
  const { colors } = useTheme();
  const hasScore = typeof score === 'number' && !Number.isNaN(score);
  const clamped = hasScore ? clamp(score, 0, 100) : 0;
  return (
    <View style={[styles.row, style]}>
      <StatRing
        progress={clamped / 100}
        size={size}
        strokeWidth={Math.max(2.5, size * 0.1)}
        color={colors.primary}
        trackColor={colors.border}
      >
        <VondrelLogo size={size * 0.46} decorative />
      </StatRing>
      {hasScore && (
        <>
          <Text size={size * 0.5} weight="800" color="primary">
            {Math.round(clamped)}
          </Text>
          <View style={{ width: 1, height: size * 0.5, backgroundColor: colors.border }} />
          <Icon name="person" size={size * 0.38} color="gray" />
          <Text size={size * 0.38} color="gray">
            {formatVotes(voteCount)}
          </Text>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs + 2 },
});
