import { ActivityIndicator, Modal, ScrollView, StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { openInstallPermissionSettings } from './packageUpdate';
import { useAppUpdate } from './useAppUpdate';

/** Offers a newer build of the app over everything else; a required one cannot be put off. */
export function UpdateGate() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { update, phase, progress, errorText, offerSettings, mayDismiss, dismiss, install } =
    useAppUpdate();
  if (!update) return null;

  const downloading = phase === 'downloading';
  const pct = Math.round(progress * 100);
  return (
    <Modal visible transparent animationType="fade" onRequestClose={dismiss}>
      <View style={styles.backdrop}>
        <View style={styles.card} accessibilityViewIsModal>
          <Text style={styles.title} accessibilityRole="header">
            {t('appUpdate.title')}
          </Text>
          <Text style={styles.version}>
            {t('appUpdate.version', { version: update.versionName })}
          </Text>
          {update.changelog !== '' && (
            <ScrollView style={styles.notes}>
              <Text style={styles.note}>{update.changelog}</Text>
            </ScrollView>
          )}
          {downloading && (
            <View accessibilityRole="progressbar" accessibilityValue={{ now: pct }}>
              <View style={styles.track}>
                <View style={[styles.fill, { width: `${pct}%` }]} />
              </View>
              <Text style={styles.version}>{t('appUpdate.downloading', { pct })}</Text>
            </View>
          )}
          {phase === 'error' && <Text style={styles.error}>{errorText}</Text>}
          <View style={styles.actions}>
            {mayDismiss && <Secondary label={t('appUpdate.later')} onPress={dismiss} />}
            {offerSettings && !downloading && (
              <Secondary
                label={t('appUpdate.openSettings')}
                onPress={() => void openInstallPermissionSettings()}
              />
            )}
            <View style={styles.primaryShare}>
              <PressableScale
                accessibilityRole="button"
                accessibilityState={{ busy: downloading }}
                disabled={downloading}
                onPress={install}
                style={[styles.button, styles.primary, downloading && styles.dimmed]}
              >
                {downloading ? (
                  <ActivityIndicator color={colors.onPrimary} />
                ) : (
                  <Text style={styles.primaryLabel}>
                    {t(phase === 'error' ? 'appUpdate.retry' : 'appUpdate.updateNow')}
                  </Text>
                )}
              </PressableScale>
            </View>
          </View>
          {update.forced && <Text style={styles.forced}>{t('appUpdate.forcedNote')}</Text>}
        </View>
      </View>
    </Modal>
  );
}

function Secondary({ label, onPress }: { label: string; onPress: () => void }) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.share}>
      <PressableScale accessibilityRole="button" onPress={onPress} style={styles.button}>
        <Text style={styles.label}>{label}</Text>
      </PressableScale>
    </View>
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
    title: { ...typography.title, color: colors.ink },
    version: { ...typography.body, color: colors.gray },
    notes: {
      maxHeight: 180,
      padding: spacing.md,
      borderRadius: radius.sm,
      backgroundColor: colors.cardAlt,
    },
    note: { ...typography.body, color: colors.ink, lineHeight: 20 },
    track: {
      height: 6,
      marginBottom: spacing.sm,
      overflow: 'hidden',
      borderRadius: radius.pill,
      backgroundColor: colors.border,
    },
    fill: { height: 6, backgroundColor: colors.primary },
    error: { ...typography.body, color: colors.danger },
    actions: { flexDirection: 'row', gap: spacing.sm },
    share: { flex: 1 },
    primaryShare: { flex: 1.5 },
    button: {
      minHeight: 48,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: spacing.sm,
      borderRadius: radius.md,
      backgroundColor: colors.cardAlt,
    },
    primary: { backgroundColor: colors.primary },
    dimmed: { opacity: 0.6 },
    label: { ...typography.body, color: colors.ink, fontWeight: '700', textAlign: 'center' },
    primaryLabel: { ...typography.body, color: colors.onPrimary, fontWeight: '800' },
    forced: { ...typography.caption, color: colors.gray, textAlign: 'center' },
  });
