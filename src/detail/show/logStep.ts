import { logJourneyStep } from '@/detail/journal';
import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import type { ActivityPayload, JourneyStep } from '@/tracking/activity/userActivity';

import type { TitlePageStore } from './titleState';

/** Notes a step of the page's title in the member's journal. */
export function logStep(
  page: TitlePageStore,
  step: JourneyStep,
  meta?: ActivityPayload['meta'],
): void {
  const state = page.get();
  const { tmdbId, mediaType, row } = state;
  const title = displayTitle(state);
  const posterPath = posterPathOf(state);
  logJourneyStep({ tmdbId, mediaType, title, posterPath, rowId: row.id }, step, meta);
}
