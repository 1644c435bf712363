/*
 * Puts two buttons side by side and shows the progress of a save inside the second. The parent
 * owns `saving`: while it is true, Save is disabled and a spinner replaces its content.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

type Props = {
  skipLabel: string;
  saveLabel: string;
  saving: boolean;
  /**
   * Skip isn't disabled during a save, so this can be called while one is still running.
   */
  onSkip: () => void;
  onSave: () => void;
  /** How much wider Save is than Skip. */
  saveShare: number;
  withIcon?: boolean;
};

/** Skip and Save of a feedback sheet. */
export function SheetFooter(props: Props) {
  const { skipLabel, saveLabel, saving, onSkip, onSave, saveShare, withIcon } = props;
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  // Skip has a flex of 1, so a `saveShare` of 2 gives Save two thirds of the width that the gap
  // leaves. Save names itself by `accessibilityLabel` because its text is gone while the spinner
  // shows.
  return (
    <View style={styles.row}>
      <View style={styles.share}>
        <PressableScale accessibilityRole="button" onPress={onSkip} style={styles.button}>
          <Text style={styles.skip}>{skipLabel}</Text>
        </PressableScale>
      </View>
      <View style={{ flex: saveShare }}>
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={saveLabel}
          accessibilityState={{ busy: saving }}
          disabled={saving}
          onPress={onSave}
          style={[styles.button, styles.primary]}
        >
          {saving ? (
            <ActivityIndicator color={colors.onPrimary} />
          ) : (
            <>
              {withIcon && <Ionicons name="checkmark" size={18} color={colors.onPrimary} />}
              <Text style={styles.save}>{saveLabel}</Text>
            </>
          )}
        </PressableScale>
      </View>
    </View>
  );
}

/**
 * The fixed height keeps the footer from jumping when the spinner takes the place of the text.
 * Both buttons have a border, Save's in its own fill colour, so that they measure the same.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', gap: spacing.sm + 2 },
    share: { flex: 1 },
    button: {
      height: 48,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 6,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
    },
    primary: { borderColor: colors.primary, backgroundColor: colors.primary },
    skip: { ...typography.body, color: colors.ink, fontWeight: '700' },
    save: { ...typography.body, color: colors.onPrimary, fontWeight: '800' },
  });
