import { useNavigation } from '@react-navigation/native';
import { Linking, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { PRIVACY_POLICY_URL } from '@/auth/privacyConsent';
import { isLayoutRightToLeft } from '@/platform/layoutDirection';
import { LeftToRight } from '@/platform/LeftToRight';
import { useAppWidth } from '@/platform/useAppWidth';
import { Button } from '@/ui/controls/Button';
import { IconTile } from '@/ui/pictures/IconTile';
import { LightStatusBar } from '@/ui/screen/LightStatusBar';
import { FadeModal } from '@/ui/sheet/FadeModal';
import { OpeningShield } from '@/ui/sheet/TapShield';
import { Text } from '@/ui/Text';
import { darkColors, spacing, withAlpha } from '@/ui/theme/theme';
import { AlwaysDark } from '@/ui/theme/ThemeProvider';

const HEADING = 'حریم خصوصی و رضایت شما';
const INTRODUCTION =
  'برای اینکه حسابتان روی همهٔ دستگاه‌ها همگام بماند و بخش‌های اجتماعی کار کنند، Vondrel اطلاعات زیر را روی سرورهای امن نگه می‌دارد.';
const CLOSING_NOTE =
  '\u200FVondrel به دوربین، میکروفون، موقعیت مکانی و مخاطبان شما دسترسی ندارد و اطلاعاتتان را نمی‌فروشد.';
const STORED_DATA = [
  {
    icon: 'person-circle-outline',
    heading: 'حساب و پروفایل',
    body: 'نشانی ایمیل (یا ورود با گوگل)، نام کاربری، معرفی کوتاه و عکسی که برای پروفایل انتخاب می‌کنید.',
  },
  {
    icon: 'eye-outline',
    heading: 'فعالیت تماشا',
    body: 'فیلم‌ها و سریال‌هایی که علامت می‌زنید، پیشرفت قسمت‌ها، امتیازها، نقدها و یادداشت‌ها.',
  },
  {
    icon: 'people-outline',
    heading: 'فعالیت اجتماعی',
    body: 'کاربرانی که دنبال می‌کنید، پست‌های فید، فهرست‌ها، پسندها و نظرهای شما.',
  },
  {
    icon: 'cloud-download-outline',
    heading: 'فقط با انتخاب خودتان',
    body: 'تاریخچه‌ای که از IMDb یا Trakt وارد می‌کنید، و توکنی که برای فرستادن اعلان‌ها به کار می‌رود.',
  },
] as const;

/** What the app stores about the user. Always Persian and dark, whatever the language and theme. */
export function PrivacyConsentGate({
  visible,
  onClose,
}: {
  visible: boolean;
  onClose: () => void;
}) {
  const navigation = useNavigation();
  const { top, bottom } = useSafeAreaInsets();
  const width = useAppWidth();
  return (
    // The phone's back key leaves the screen beneath as well.
    <FadeModal
      visible={visible}
      label={HEADING}
      onClose={onClose}
      onBack={() => navigation.goBack()}
    >
      <AlwaysDark>
        <LightStatusBar />
        {/* A fixed direction, so that "right" is never mirrored. */}
        <LeftToRight
          style={[
            styles.surface,
            { width, paddingTop: top + spacing.lg, paddingBottom: bottom + spacing.md },
          ]}
        >
          <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.body}>
            <View style={styles.badge}>
              <IconTile icon="shield-checkmark-outline" size={72} iconSize={32} round />
            </View>
            <Text variant="title" heading={1} align="center">
              {HEADING}
            </Text>
            <Text color="gray" style={styles.persian}>
              {INTRODUCTION}
            </Text>
            {STORED_DATA.map(({ icon, heading, body }) => (
              <View key={icon} style={styles.row}>
                <IconTile icon={icon} size={38} iconSize={20} />
                <View style={styles.texts}>
                  <Text size={14.5} weight="800" heading={2} style={styles.persian}>
                    {heading}
                  </Text>
                  <Text size={12.5} color="gray" style={styles.persian}>
                    {body}
                  </Text>
                </View>
              </View>
            ))}
            <Text size={12.5} color="gray" style={styles.persian}>
              {CLOSING_NOTE}
            </Text>
            <Button
              variant="link"
              accessibilityRole="link"
              icon="open-outline"
              label="خواندن متن کامل سیاست حریم خصوصی"
              onPress={() => Linking.openURL(PRIVACY_POLICY_URL).catch(() => {})}
            />
          </ScrollView>
          <Button label="بستن" size="large" onPress={onClose} style={styles.close} />
        </LeftToRight>
      </AlwaysDark>
      <OpeningShield />
    </FadeModal>
  );
}

const styles = StyleSheet.create({
  surface: { flex: 1, alignSelf: 'center', backgroundColor: darkColors.bg },
  body: { gap: spacing.lg, padding: spacing.xl },
  badge: {
    alignSelf: 'center',
    borderWidth: 1,
    borderColor: withAlpha(darkColors.primary, 0.333),
    borderRadius: 37,
  },
  persian: { textAlign: 'right', writingDirection: 'rtl', lineHeight: 22 },
  row: { flexDirection: isLayoutRightToLeft() ? 'row' : 'row-reverse', gap: spacing.md },
  texts: { flex: 1 },
  close: { marginHorizontal: spacing.xl, marginTop: spacing.sm },
});
