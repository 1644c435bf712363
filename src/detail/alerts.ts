import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { confirmAction } from '@/ui/sheet/confirmAction';

export type FailureAlert =
  | 'addTitle'
  | 'finishRewatch'
  | 'loadSeasonEpisodes'
  | 'resetError'
  | 'save'
  | 'update'
  | 'updateFavorite';

/** The title could not be added to the library, which has its own alert whatever the action was. */
export class InsertError extends Error {}

export function alertFailure(failure: FailureAlert): void {
  showDialog(translate('showDetail.alerts.errorTitle'), translate(`showDetail.alerts.${failure}`));
}

export function confirmRemoval(title: string): Promise<boolean> {
  return confirmAction({
    title: translate('showDetail.alerts.removeShowTitle'),
    message: translate('showDetail.alerts.removeShowBody', { title }),
    confirmLabel: translate('showDetail.alerts.removeConfirm'),
    destructive: true,
  });
}

/** For a jump to an episode that is missing or has not aired. */
export function alertNotAired(): void {
  showDialog(
    translate('showDetail.alerts.notAiredTitle'),
    translate('showDetail.alerts.notAiredBody'),
  );
}
