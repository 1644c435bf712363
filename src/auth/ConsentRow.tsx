import { Pressable, StyleSheet, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { textLink } from '@/platform/textLink';
import { CheckMark } from '@/ui/controls/Checkbox';
import { touchSlop } from '@/ui/controls/controlLayout';
import { acceptPress } from '@/ui/controls/doubleTap';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Text } from '@/ui/Text';

import { PRIVACY_POLICY_URL } from './privacyConsent';

const BOX_SIZE = 22;

type Props = { checked: boolean; onChange: (checked: boolean) => void };

/** The checkbox by which a new member agrees to what Vondrel stores. */
export function ConsentRow({ checked, onChange }: Props) {
  const { t } = useTranslation();
  const { row, writingDirection } = useI18nLayout();
  const before = t('signup.consentAgreeBefore');
  const link = t('signup.privacyPolicy');
  const after = t('signup.consentAfter');
  const toggle = () => onChange(!checked);
  // A checkbox must not contain a link, so the text is beside it; a tap on either toggles.
  return (
    <View style={[styles.row, row]}>
      <PressableScale
        onPress={toggle}
        hitSlop={touchSlop(BOX_SIZE, BOX_SIZE)}
        accessibilityRole="checkbox"
        accessibilityLabel={before + link + after}
        accessibilityState={{ checked }}
      >
        <CheckMark checked={checked} size={BOX_SIZE} />
      </PressableScale>
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={(event) => acceptPress(event) && toggle()}
        style={styles.texts}
      >
        <Text size={12.5} color="#C9C9D1" style={[styles.text, { writingDirection }]}>
          {before}
          <Text color="primary" weight="800" style={styles.link} {...textLink(PRIVACY_POLICY_URL)}>
            {link}
          </Text>
          {after}
        </Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: 'flex-start', gap: 12 },
  texts: { flex: 1 },
  text: { lineHeight: 19 },
  link: { textDecorationLine: 'underline' },
});
