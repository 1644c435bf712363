import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { textLink } from '@/platform/textLink';
import { PressableScale } from '@/ui/PressableScale';
import { darkColors, typography } from '@/ui/theme';

import { PRIVACY_POLICY_URL } from './privacyConsent';

type Props = { checked: boolean; onChange: (checked: boolean) => void };

/** The checkbox by which a new member agrees to what Vondrel stores. */
export function ConsentRow({ checked, onChange }: Props) {
  const { t } = useTranslation();
  const { row, textAlign, writingDirection } = useI18nLayout();
  return (
    <PressableScale
      onPress={() => onChange(!checked)}
      hitSlop={6}
      accessibilityRole="checkbox"
      accessibilityState={{ checked }}
      style={[styles.row, row]}
    >
      <View style={[styles.box, checked && styles.ticked]}>
        {checked && <Ionicons name="checkmark" size={16} color={darkColors.onPrimary} />}
      </View>
      <Text style={[styles.text, { textAlign, writingDirection }]}>
        {t('signup.consentAgreeBefore')}
        <Text style={styles.link} {...textLink(PRIVACY_POLICY_URL)}>
          {t('signup.privacyPolicy')}
        </Text>
        {t('signup.consentAfter')}
      </Text>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: 'flex-start', gap: 12 },
  box: {
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: darkColors.gray,
    borderRadius: 6,
  },
  ticked: { borderColor: darkColors.primary, backgroundColor: darkColors.primary },
  text: { ...typography.body, flex: 1, color: '#C9C9D1', fontSize: 12.5, lineHeight: 19 },
  link: { color: darkColors.primary, fontWeight: '800', textDecorationLine: 'underline' },
});
