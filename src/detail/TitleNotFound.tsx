import { useNavigation } from '@react-navigation/native';
import { StyleSheet } from 'react-native';

import { Button } from '@/ui/Button';
import { Icon } from '@/ui/Icon';
import { Screen } from '@/ui/Screen';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = { text: string; goBackLabel: string };

/** What a title page shows when its route names no title. */
export function TitleNotFound({ text, goBackLabel }: Props) {
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  return (
    <Screen edgeToEdge style={styles.page}>
      <Icon name="alert-circle-outline" size={28} color="gray" />
      <Text color="gray" align="center">
        {text}
      </Text>
      <Button
        variant="outline"
        size="small"
        pill
        label={goBackLabel}
        onPress={() => navigation.goBack()}
        style={styles.button}
        labelStyle={styles.label}
      />
    </Screen>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { alignItems: 'center', justifyContent: 'center', gap: spacing.md, padding: spacing.xl },
    button: { marginTop: spacing.xs, paddingHorizontal: 20, backgroundColor: colors.card },
    label: { fontSize: 13.5 },
  });
