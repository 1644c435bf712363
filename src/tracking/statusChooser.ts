import type { LibraryRow } from './libraryRow';

// No screen uses these.

type Status = LibraryRow['status'] | undefined;

/** Whether the status chooser shows "on hold"; a series to be started later is stored as watching. */
export function isJourneyOnHoldSelected(status: Status, startsLater: boolean): boolean {
  return status === 'on_hold' || (status === 'watching' && startsLater);
}

export function isJourneyStartNowSelected(status: Status, startsLater: boolean): boolean {
  return status === 'watching' && !startsLater;
}
