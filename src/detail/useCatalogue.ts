import { errorMessage } from '@/core/backend/errorMessage';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import type { LogTag } from '@/core/log';
import { HOUR_MS } from '@/core/values/calendarDay';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';

import type { CataloguePage } from './catalogueState';

type Options = { tag: LogTag; failure: 'loadSeasons' | 'loadMovie' };

/**
 * Loads the catalogue's part of a title page, and again when the page was left open for long. Returns a retry
 * after a read that failed.
 */
export function useCatalogue(
  page: CataloguePage,
  load: () => Promise<void>,
  { tag, failure }: Options,
) {
  const { reload } = useFocusLoad(load, {
    tag,
    gate: { ttlMs: 12 * HOUR_MS },
    onError(error) {
      // The page keeps what it shows, and the next focus asks again.
      if (page.get().details) return;
      const message = errorMessage(error) || translate(`showDetail.alerts.${failure}`);
      showDialog(translate('showDetail.alerts.errorTitle'), message);
    },
  });
  return reload;
}
