import { StyleSheet, View } from 'react-native';

import { setAppLocale } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/Icon';
import { IconTile } from '@/ui/IconTile';
import { OptionRow } from '@/ui/OptionRow';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

const LANGUAGES = ['fa', 'en'] as const;

export function LanguagePicker() {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.block}>
      <Text variant="caption" heading={2} color="gray" style={styles.caption}>
        {t('settings.language.title')}
      </Text>
      <View
        accessibilityRole="radiogroup"
        accessibilityLabel={t('settings.language.label')}
        style={styles.card}
      >
        {LANGUAGES.map((locale, index) => {
          const isCurrent = locale === language;
          return (
            <OptionRow
              key={locale}
              accessibilityRole="radio"
              accessibilityState={{ checked: isCurrent }}
              label={t(`settings.language.${locale}`)}
              leading={<IconTile icon="language-outline" />}
              trailing={
                <Icon
                  name={isCurrent ? 'checkmark-circle' : 'ellipse-outline'}
                  size={22}
                  color={isCurrent ? 'primary' : 'gray'}
                />
              }
              onPress={() => !isCurrent && void setAppLocale(locale)}
              scaleTo={1}
              style={[styles.row, index > 0 && styles.divided]}
            />
          );
        })}
      </View>
      <Text size={12} color="gray" style={styles.hint}>
        {t('settings.language.hint')}
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    block: { gap: spacing.sm },
    caption: { textTransform: 'uppercase', letterSpacing: 0.6 },
    card: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    row: { minHeight: 52, gap: spacing.sm, borderWidth: 0, borderRadius: 0 },
    divided: { borderTopWidth: 1, borderColor: colors.border },
    hint: { lineHeight: 18, paddingHorizontal: spacing.xs },
  });
