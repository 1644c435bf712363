import { errorMessage } from '@/core/backend/errorMessage';
import { translate } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/textKeys';

/** For `.catch`: rethrows a failure inside a text that has a `{{message}}` placeholder. */
export function explainFailure(key: TextKey) {
  return (error: unknown): never => {
    throw new Error(translate(key, { message: errorMessage(error) }));
  };
}

/** What the error line shows for a failure. */
export function failureText(error: unknown): string {
  return errorMessage(error) || translate('import.common.importFailed');
}
