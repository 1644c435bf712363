import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { ImportProgressEvent } from '@/importers/progress/stageModel';
import { Button } from '@/ui/controls/Button';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Props = {
  progress: ImportProgressEvent;
  label: string;
  /** The name of the list or file. */
  caption: string;
  cancelling: boolean;
  onCancel: () => void;
};

/** The progress of an IMDb or Trakt import. */
export function ImportRunning({
  progress: { done, total },
  label,
  caption,
  cancelling,
  onCancel,
}: Props) {
  const { t } = useTranslation();
  const percent = total > 0 ? Math.round((done / total) * 100) : 0;
  return (
    <View style={styles.column}>
      <Spinner size="large" color="accent" />
      <Text size={40} weight="800" align="center" latin>{`${percent}%`}</Text>
      <Text size={15} weight="600" align="center">
        {cancelling ? t('import.common.cancelling') : label}
      </Text>
      <Text variant="caption" color="gray" align="center" numberOfLines={1}>
        {caption}
      </Text>
      <ProgressBar progress={Math.max(3, percent) / 100} color="accent" style={styles.bar} />
      <View style={styles.cancel}>
        {!cancelling && (
          <Button
            variant="link"
            color="gray"
            label={t('import.common.cancel')}
            onPress={onCancel}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    padding: spacing.xl,
  },
  bar: { width: '80%' },
  cancel: { height: 44, justifyContent: 'center' },
});
