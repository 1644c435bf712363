import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';

export type Failure =
  | 'addTitle'
  | 'finishRewatch'
  | 'loadSeasonEpisodes'
  | 'resetError'
  | 'save'
  | 'update'
  | 'updateFavorite';

export function alertFailure(failure: Failure): void {
  showDialog(translate('showDetail.alerts.errorTitle'), translate(`showDetail.alerts.${failure}`));
}

/** The answer to a jump that leads nowhere. */
export function alertNotAired(): void {
  showDialog(
    translate('showDetail.alerts.notAiredTitle'),
    translate('showDetail.alerts.notAiredBody'),
  );
}
