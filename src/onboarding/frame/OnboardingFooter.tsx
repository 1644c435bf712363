import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { MIN_TOUCH_SIZE } from '@/ui/controls/controlLayout';
import { useSystemBarInset } from '@/ui/screen/insets';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = {
  continueLabel?: string | null;
  onContinue?: () => void;
  continueDisabled?: boolean;
  onSkip?: () => void;
  skipLabel?: string | null;
};

export function OnboardingFooter(props: Props) {
  const { continueLabel, onContinue, continueDisabled, onSkip, skipLabel } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const bottom = useSystemBarInset();
  return (
    <View style={[styles.footer, { paddingBottom: bottom + spacing.sm }]}>
      {onContinue && (
        <Button
          pill
          size="large"
          label={continueLabel ?? t('onboarding.footer.continue')}
          color={continueDisabled ? 'gray' : 'onPrimary'}
          disabled={continueDisabled}
          onPress={() => onContinue()}
          style={continueDisabled && styles.disabled}
        />
      )}
      {onSkip && (
        <Button
          variant="link"
          color="gray"
          label={skipLabel ?? t('onboarding.footer.skip')}
          dim={false}
          hitSlop={0}
          onPress={() => onSkip()}
          style={styles.skip}
        />
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    footer: { gap: spacing.xs, paddingHorizontal: spacing.lg, paddingTop: spacing.sm },
    disabled: { opacity: 1, borderColor: colors.cardAlt, backgroundColor: colors.cardAlt },
    skip: { minHeight: MIN_TOUCH_SIZE },
  });
