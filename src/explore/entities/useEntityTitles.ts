import { useState } from 'react';

import { sortCatalogItems, useCatalogArrange } from '@/catalog/catalogArrange';
import type { EntityMediaFilter, EntityVariant } from '@/catalog/entityVariants';
import { unwrap } from '@/core/backend/result';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { HOUR_MS, utcDate } from '@/core/values/calendarDay';
import { translateToEnglish } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { getListItems } from '@/lists/service/listService';
import type { ListSourceType } from '@/lists/service/records';
import { usePlanToggle } from '@/tracking/usePlanToggle';
import type { ShowToast } from '@/ui/states/useToast';

const NEW_WINDOW_DAYS = 30;

export type EntityTitles = ReturnType<typeof useEntityTitles>;

function isNewRelease({ releaseDate }: { releaseDate: string | null }, now: Date): boolean {
  const start = new Date(now);
  start.setDate(start.getDate() - NEW_WINDOW_DAYS);
  const day = releaseDate?.slice(0, 10);
  return !!day && day >= utcDate(start) && day <= utcDate(now);
}

/** An entity's titles with their filters, arrangement, paging and Plan to Watch buttons. */
export function useEntityTitles(listId: string, sourceType: ListSourceType, showToast: ShowToast) {
  const { t } = useTranslation();
  const [variant, setVariant] = useState<EntityVariant>('trending');
  const [mediaFilter, setMediaFilter] = useState<EntityMediaFilter>('all');
  const [newOnly, setNewOnly] = useState(false);
  const arrange = useCatalogArrange();

  const pages = usePagedFocusLoad(
    async ({ page }) => {
      const found = unwrap(await getListItems(listId, { sourceType, variant, page }));
      const now = new Date();
      return {
        items: found.map((item) => ({
          ...item,
          isNew: variant === 'latest' && isNewRelease(item, now),
        })),
        hasMore: variant !== 'trending',
      };
    },
    {
      tag: '[EntityDetail] titles load failed:',
      key: [listId, sourceType, variant],
      gate: { ttlMs: HOUR_MS },
      idOf: (item) => item.id,
      endsWithoutNewItems: true,
    },
  );

  const plan = usePlanToggle((outcome, title) => {
    if (outcome === 'addFailed') showToast(t('entityDetail.errors.add'));
    else if (outcome === 'removeFailed') showToast(t('entityDetail.errors.update'));
    // In English in every language, as for premieres.
    else showToast(translateToEnglish(`listDetail.planToWatch.${outcome}`, { title }));
  });

  const newOnlyActive = newOnly && variant === 'latest';
  const filtered = pages.items.filter(
    (item) =>
      (mediaFilter === 'all' || item.mediaType === mediaFilter) && (item.isNew || !newOnlyActive),
  );
  return {
    visible: sortCatalogItems(filtered, arrange.key, arrange.dir),
    pages,
    variant,
    setVariant,
    mediaFilter,
    setMediaFilter,
    newOnlyActive,
    toggleNewOnly: () => setNewOnly(!newOnly),
    arrange,
    plan,
  };
}
