/*
 * Gathers what the journal needs to identify a title from the page's store and hands it on with
 * the step.
 */
import type { ActivityPayload, JourneyStep } from '@/tracking/activity/userActivity';

import { logJourneyStep } from '../journal';
import { displayTitle, posterPathOf } from '../titleRecord';
import type { TitlePageStore } from './titleState';

/** Notes a step of the page's title in the member's journal. */
export function logStep(
  page: TitlePageStore,
  step: JourneyStep,
  meta?: ActivityPayload['meta'],
): void {
  // Read once, so that ids, title, poster and row id belong to the same moment.
  const state = page.get();
  const { tmdbId, mediaType, row } = state;
  const title = displayTitle(state);
  const posterPath = posterPathOf(state);
  logJourneyStep({ tmdbId, mediaType, title, posterPath, rowId: row.id }, step, meta);
}
