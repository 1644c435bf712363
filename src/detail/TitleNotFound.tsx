import Ionicons from '@expo/vector-icons/Ionicons';
import { useNavigation } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';

import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

type Props = { text: string; goBackLabel: string };

/** What a title page shows when its route names no title. */
export function TitleNotFound({ text, goBackLabel }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  return (
    <View style={styles.page}>
      <Ionicons name="alert-circle-outline" size={28} color={colors.gray} />
      <Text style={styles.text}>{text}</Text>
      <PressableScale
        accessibilityRole="button"
        onPress={() => navigation.goBack()}
        style={styles.button}
      >
        <Text style={styles.label}>{goBackLabel}</Text>
      </PressableScale>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.md,
      padding: spacing.xl,
      backgroundColor: colors.bg,
    },
    text: { ...typography.body, textAlign: 'center', color: colors.gray },
    button: {
      marginTop: spacing.xs,
      paddingHorizontal: spacing.xl - spacing.xs,
      paddingVertical: spacing.sm + 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    label: { ...typography.body, fontWeight: '700', color: colors.ink },
  });
