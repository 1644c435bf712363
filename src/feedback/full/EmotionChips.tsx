/*
 * Lays out the emotions as wrapping chips that act as checkboxes, so several can be on at once.
 * The selection lives in the parent: `chosen` comes in, and a tap only reports its key through
 * `onToggle`.
 */
import { StyleSheet, View } from 'react-native';

import { localizedEpisodeEmotions } from '@/feedback/emotions';
import { useTranslation } from '@/i18n/useTranslation';
import { Chip } from '@/ui/controls/Chip';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette, typography } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

/**
 * `chosen` holds emotion keys, not the translated labels, so the selection does not depend on the
 * language.
 */
type Props = { chosen: string[]; onToggle: (key: string) => void };

/** The emotions to choose from, each with its emoji. */
export function EmotionChips({ chosen, onToggle }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.chips}>
      {localizedEpisodeEmotions(t).map(({ key, emoji, label }) => {
        const isChosen = chosen.includes(key);
        return (
          <Chip
            key={key}
            variant="tinted"
            height={36}
            accessibilityRole="checkbox"
            leading={<Text size={15}>{emoji}</Text>}
            label={label}
            selected={isChosen}
            onPress={() => onToggle(key)}
            labelStyle={isChosen ? styles.chosenLabel : styles.label}
          />
        );
      })}
    </View>
  );
}

/**
 * `chosenLabel` sets just the font size and leaves the colour of a selected label to `Chip`,
 * whereas `label` sets the ink colour itself.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    label: { ...typography.body, color: colors.ink },
    chosenLabel: { fontSize: typography.body.fontSize },
  });
