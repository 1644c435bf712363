import { useTranslation } from '@/i18n/useTranslation';
import { ErrorState } from '@/ui/states/ErrorState';

/** For a screen whose goals were never read. */
export function GoalLoadError({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <ErrorState title={t('common.error')} message={t('goals.common.tryAgain')} onRetry={onRetry} />
  );
}
