import { errorMessage } from '@/core/backend/errorMessage';
import { translate } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/textKeys';
import { LockedArchiveError } from '@/importers/files/unzip';

/** For `.catch`: rethrows the failure to read a file inside a text that has a `{{message}}` placeholder. */
export function explainFailure(key: TextKey) {
  return (error: unknown): never => {
    const text = error instanceof LockedArchiveError ? 'import.common.lockedArchive' : key;
    throw new Error(translate(text, { message: errorMessage(error) }));
  };
}

/** What the error line shows for a failure. */
export function failureText(error: unknown): string {
  return errorMessage(error) || translate('import.common.importFailed');
}
