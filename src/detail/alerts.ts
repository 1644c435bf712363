import { translate } from '@/i18n/i18n';
import { type DialogButton, showDialog } from '@/platform/dialog';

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

/** Asks before something is done by the button; beside it stands "Cancel". */
export function askToConfirm(title: string, text: string, button: DialogButton): void {
  showDialog(title, text, [{ text: translate('lists.cancel'), style: 'cancel' }, button]);
}

/** The answer to a jump that leads nowhere. */
export function alertNotAired(): void {
  showDialog(
    translate('showDetail.alerts.notAiredTitle'),
    translate('showDetail.alerts.notAiredBody'),
  );
}
