import { StyleSheet } from 'react-native';

import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { clearTvTimeMatchCache } from '@/importers/tvtime/matchCache';
import { showDialog } from '@/platform/dialog';
import { Button } from '@/ui/controls/Button';
import { OptionRow } from '@/ui/controls/OptionRow';
import { TextField } from '@/ui/controls/TextField';
import { Card } from '@/ui/list/Card';
import { IconTile } from '@/ui/pictures/IconTile';
import { confirmAction } from '@/ui/sheet/confirmAction';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

export function ClearCacheCard() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const clearMatchCache = useAction(
    async () => {
      const isConfirmed = await confirmAction({
        title: t('import.tvTime.clearCache.alertTitle'),
        message: t('import.tvTime.clearCache.alertBody'),
        cancelLabel: t('import.common.cancel'),
        confirmLabel: t('import.common.clear'),
        destructive: true,
      });
      if (!isConfirmed) return;
      await clearTvTimeMatchCache();
      showDialog(
        t('import.tvTime.clearCache.clearedTitle'),
        t('import.tvTime.clearCache.clearedBody'),
      );
    },
    {
      tag: '[Import] match cache not cleared:',
      onError: (message) => showDialog(t('common.error'), message),
    },
  );
  return (
    <OptionRow
      chevron
      color="danger"
      leading={<IconTile icon="trash-outline" tint="danger" size={38} />}
      label={t('import.tvTime.clearCache.title')}
      caption={t('import.tvTime.clearCache.body')}
      accessibilityHint={t('import.tvTime.clearCache.a11y')}
      onPress={() => clearMatchCache.run()}
      style={styles.clear}
      labelStyle={styles.clearLabel}
    />
  );
}

export type DebugProps = {
  debugQuery: string;
  setDebugQuery: (query: string) => void;
  onDebugCheck: () => void;
  debugResult: string | null;
};

/** Tells what the export's watch history holds for a show. */
export function DebugCard({ debugQuery, setDebugQuery, onDebugCheck, debugResult }: DebugProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.debug}>
      <TextField
        label={t('import.debug.title')}
        placeholder={t('import.debug.placeholder')}
        autoCorrect={false}
        value={debugQuery}
        onChangeText={setDebugQuery}
        onSubmitEditing={onDebugCheck}
      />
      <Button
        variant="secondary"
        icon="search-outline"
        label={t('import.debug.check')}
        onPress={onDebugCheck}
      />
      {!!debugResult && (
        <Text role="alert" color="gray">
          {debugResult}
        </Text>
      )}
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    clear: {
      paddingVertical: spacing.md,
      borderColor: withAlpha(colors.danger, 0.35),
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    clearLabel: { fontWeight: '800' },
    debug: { gap: spacing.md },
  });
