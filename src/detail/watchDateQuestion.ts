import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';

import type { CataloguePage } from './catalogueState';
import type { AnswerWatchDate } from './titlePage';

/**
 * Asks when something was watched; null when the user cancels. Only one question can be open, so a
 * second tap that comes before the sheet covers the page counts as cancelled.
 */
export function askWatchDate(
  page: CataloguePage,
  title: string,
  showAirDates = true,
): Promise<WatchDateChoice | null> {
  if (page.get().watchDateQuestion) return Promise.resolve(null);
  return new Promise((answer) => {
    page.set({ watchDateQuestion: { title, showAirDates, answer } });
  });
}

function close(page: CataloguePage, choice: WatchDateChoice | null): void {
  const question = page.get().watchDateQuestion;
  page.set({ watchDateQuestion: null });
  question?.answer(choice);
}

/** The sheet's callbacks. */
export function watchDateAnswers(page: CataloguePage) {
  const answerWatchDate: AnswerWatchDate = (mode, extra) =>
    close(page, { mode, otherDate: extra?.otherDate ?? null });
  return { answerWatchDate, cancelWatchDate: () => close(page, null) };
}
