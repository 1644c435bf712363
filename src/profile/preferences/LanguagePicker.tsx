import { StyleSheet, View } from 'react-native';

import { setAppLocale } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

const LANGUAGES = ['fa', 'en'] as const;

export function LanguagePicker() {
  const { t, language } = useTranslation();
  return (
    <View style={styles.block}>
      <Text variant="caption" heading={2} color="gray" style={styles.caption}>
        {t('settings.language.title')}
      </Text>
      <Card
        divided
        accessibilityRole="radiogroup"
        accessibilityLabel={t('settings.language.label')}
        style={styles.card}
      >
        {LANGUAGES.map((locale) => {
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
              style={styles.row}
            />
          );
        })}
      </Card>
      <Text size={12} color="gray" style={styles.hint}>
        {t('settings.language.hint')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  caption: { textTransform: 'uppercase', letterSpacing: 0.6 },
  card: { borderRadius: radius.md },
  row: { minHeight: 52, gap: spacing.sm, borderWidth: 0, borderRadius: 0 },
  hint: { lineHeight: 18, paddingHorizontal: spacing.xs },
});
