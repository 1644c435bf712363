import { useTranslation } from '@/i18n/useTranslation';
import { Text, type TextProps } from '@/ui/Text';

const RIGHT_TO_LEFT_MARK = '\u200F';

/** The invitation's headline: the wordmark and "wants to know you more". */
export function WantsToKnow(props: TextProps) {
  const { t, language } = useTranslation();
  return (
    <Text variant="title" {...props}>
      {language === 'fa' && RIGHT_TO_LEFT_MARK}
      <Text color="primary">vondrel</Text> {t('taste.home.wantsToKnow')}
    </Text>
  );
}
