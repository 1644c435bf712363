import { ScrollView, StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { useShortLines } from '@/ui/largeText';
import { FadeModal } from '@/ui/sheet/FadeModal';
import { OpeningShield } from '@/ui/sheet/TapShield';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { openInstallPermissionSettings } from './packageUpdate';
import { useAppUpdate } from './useAppUpdate';

/** Offers a newer build of the app over everything else; a required one cannot be dismissed. */
export function UpdateGate() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const hasShortLines = useShortLines();
  const {
    update,
    isOffered,
    phase,
    progress,
    errorText,
    offerSettings,
    mayDismiss,
    dismiss,
    install,
  } = useAppUpdate();
  if (!update) return null;

  const downloading = phase === 'downloading';
  const pct = Math.round(progress * 100);
  return (
    <FadeModal visible={isOffered} label={t('appUpdate.title')} onClose={dismiss}>
      <View style={styles.backdrop}>
        <View style={styles.card} accessibilityViewIsModal>
          <Text variant="title" heading={2}>
            {t('appUpdate.title')}
          </Text>
          <Text color="gray">{t('appUpdate.version', { version: update.versionName })}</Text>
          {update.changelog !== '' && (
            <ScrollView style={styles.notes}>
              <Text style={styles.note}>{update.changelog}</Text>
            </ScrollView>
          )}
          {downloading && (
            <View style={styles.progress}>
              <ProgressBar progress={progress} label={t('appUpdate.downloading', { pct })} />
              <Text color="gray">{t('appUpdate.downloading', { pct })}</Text>
            </View>
          )}
          {phase === 'error' && (
            <Text role="alert" color="danger">
              {errorText}
            </Text>
          )}
          <View style={styles.actions}>
            {mayDismiss && (
              <Button
                variant="secondary"
                style={styles.secondary}
                label={t('appUpdate.later')}
                onPress={dismiss}
              />
            )}
            {offerSettings && !downloading && (
              <Button
                variant="secondary"
                style={styles.secondary}
                label={t('appUpdate.openSettings')}
                onPress={() => void openInstallPermissionSettings()}
              />
            )}
            <Button
              label={t(phase === 'error' ? 'appUpdate.retry' : 'appUpdate.updateNow')}
              busy={downloading}
              onPress={install}
              style={[styles.primary, offerSettings && hasShortLines && styles.ownLine]}
            />
          </View>
          {update.forced && (
            <Text variant="caption" color="gray" align="center">
              {t('appUpdate.forcedNote')}
            </Text>
          )}
        </View>
      </View>
      <OpeningShield />
    </FadeModal>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    backdrop: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      padding: spacing.xl,
      backgroundColor: 'rgba(0,0,0,0.65)',
    },
    card: {
      width: '100%',
      maxWidth: 400,
      gap: spacing.md,
      padding: 20,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    notes: {
      maxHeight: 180,
      padding: spacing.md,
      borderRadius: radius.sm,
      backgroundColor: colors.cardAlt,
    },
    note: { lineHeight: 20 },
    progress: { gap: spacing.sm },
    secondary: { flex: 1 },
    primary: { flex: 1.5 },
    ownLine: { flexBasis: '100%' },
    actions: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  });
