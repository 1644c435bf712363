import { errorMessage } from '@/core/backend/errorMessage';
import { translate } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/textKeys';
import { LockedArchiveError } from '@/importers/files/unzip';

/** For `.catch`: rethrows a failure to read a file, in a text with a `{{message}}` placeholder. */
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
