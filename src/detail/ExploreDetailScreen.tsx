import { useTranslation } from '@/i18n/useTranslation';

import { TitleNotFound } from './TitleNotFound';

/** The lighter page of a series or film, opened from a search result. */
export function ExploreDetailScreen() {
  const { t } = useTranslation();
  return (
    <TitleNotFound text={t('exploreDetail.loadError')} goBackLabel={t('exploreDetail.goBack')} />
  );
}
