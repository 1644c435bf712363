import { type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { Button } from '@/ui/controls/Button';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { Text } from '@/ui/Text';
import { radius } from '@/ui/theme/theme';

import { AuthBackground, AuthScroll } from './AuthBackground';
import { AuthLogo } from './AuthLogo';

type Props = {
  compactLogo?: boolean;
  children: ReactNode;
  footer: { question: string; link: string; onPress: () => void };
};

/** What both sign-in screens share: logo, card and footer, entering one after the other. */
export function AuthForm({ compactLogo, children, footer }: Props) {
  const { row } = useI18nLayout();
  const seen = useStaggerSeen();
  return (
    <AuthBackground>
      <AuthScroll>
        <StaggerItem id="logo" index={0} seen={seen}>
          <AuthLogo compact={compactLogo} />
        </StaggerItem>
        <StaggerItem id="card" index={1} seen={seen} style={styles.card}>
          {children}
        </StaggerItem>
        <StaggerItem id="footer" index={2} seen={seen} style={styles.footer}>
          <View style={[styles.footerRow, row]}>
            <Text color="gray">{footer.question} </Text>
            <Button
              variant="link"
              accessibilityRole="link"
              label={footer.link}
              onPress={footer.onPress}
            />
          </View>
        </StaggerItem>
      </AuthScroll>
    </AuthBackground>
  );
}

const styles = StyleSheet.create({
  card: {
    padding: 20,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.07)',
    borderRadius: radius.lg + 4,
    backgroundColor: 'rgba(18,18,23,0.86)',
  },
  footer: { marginTop: 20 },
  footerRow: { justifyContent: 'center', flexWrap: 'wrap' },
});
