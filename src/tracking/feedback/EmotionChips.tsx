/*
 * Shows the emotions as a wrapping set of chips, of which several can be ticked at once. The
 * selection belongs to the parent: `chosen` comes in, a tap sends the chip's key to `onToggle`,
 * and the parent decides what the new list is.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { localizedEpisodeEmotions } from '@/tracking/activity/emotions';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = { chosen: string[]; onToggle: (key: string) => void };

/** How it felt, by emoji and word. */
export function EmotionChips({ chosen, onToggle }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.chips}>
      {localizedEpisodeEmotions(t).map(({ key, emoji, label }) => {
        // Matched by key and not by label, so a selection still holds when the language changes.
        const isChosen = chosen.includes(key);
        return (
          <PressableScale
            key={key}
            hitSlop={4}
            accessibilityRole="checkbox"
            accessibilityLabel={label}
            accessibilityState={{ checked: isChosen }}
            onPress={() => onToggle(key)}
            style={[styles.chip, isChosen && styles.chosen]}
          >
            <Text style={styles.emoji}>{emoji}</Text>
            <Text style={[styles.label, isChosen && styles.chosenLabel]}>{label}</Text>
          </PressableScale>
        );
      })}
    </View>
  );
}

/**
 * The chosen background appends `1F` to the primary colour as its alpha, 31 of 255 or about 12%,
 * which works only while that colour is written as six hex digits. A chip's least height of 36 and
 * the hit slop of 4 above and below make a target 44 high.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    chip: {
      minHeight: 36,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingHorizontal: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    chosen: { borderColor: colors.primary, backgroundColor: `${colors.primary}1F` },
    // Where there are no coloured emoji, they take the colour of text.
    emoji: { fontSize: 15, color: colors.ink },
    label: { ...typography.body, color: colors.ink },
    chosenLabel: { color: colors.primary, fontWeight: '700' },
  });
