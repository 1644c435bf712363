import { guardAccount } from '@/core/account/currentUser';
import { pause } from '@/core/async/pause';
import { errorMessage } from '@/core/backend/errorMessage';
import { type LogTag, logWarning } from '@/core/log';
import { evaluateBadgesAfterImport } from '@/gamification/badges/badgeService';
import { translate } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/textKeys';
import { useImportProgressController } from '@/importers/progress/useImportProgressController';
import { explainFailure } from '@/importers/screenKit/explainFailure';
import { importInOneTab, useImportRun } from '@/importers/useImportRun';
import type { PickedFile } from '@/platform/documents';

import { extractAndCategorizeTvTimeZip, hasTvTimeData } from './read/readExport';
import { runTvTimeImport } from './runTvTimeImport';
import type { TvTimeExport, TvTimeImportResult } from './types';

const SUCCESS_MS = 800;

/** Each screen words its errors in its own way. */
type ErrorTexts = Record<'readCsv' | 'readArchive' | 'noData', TextKey>;
type PickFile = () => Promise<PickedFile | null>;
type OnRead = (data: TvTimeExport, file: PickedFile) => void;
type Outcome = TvTimeImportResult | 'cancelled' | 'failed';

async function readExport(
  { uri, name }: PickedFile,
  texts: ErrorTexts,
  onStage: (stage: string) => void,
) {
  const data = await extractAndCategorizeTvTimeZip(uri, { fileName: name, onStage }).catch(
    (error: unknown) => {
      logWarning('[zipImport] extractZipEntries failed:', error);
      return explainFailure(/\.csv$/i.test(name) ? texts.readCsv : texts.readArchive)(error);
    },
  );
  if (!hasTvTimeData(data)) throw new Error(translate(texts.noData));
  return data;
}

/** A screen's TV Time import, from the file to the result. The screen can't be left meanwhile. */
export function useTvTimeImport(texts: ErrorTexts) {
  const progress = useImportProgressController();
  const run = useImportRun();
  const { displayPct, percentLabel, stages, counters, etaLabel, complete, error } = progress;

  async function importFile(pick: PickFile, onRead?: OnRead): Promise<Outcome> {
    const checkAccount = guardAccount();
    const file = await pick();
    if (!file) return 'cancelled';
    // The time spent in the picker must not count towards the estimate.
    progress.reset();
    const data = await readExport(file, texts, progress.onStage);
    checkAccount();
    onRead?.(data, file);
    const { onPlan, onPhase, onProgress } = progress;
    const { shouldCancel } = run;
    const options = { shouldCancel, onPlan, onPhase, onProgress };
    const result = await importInOneTab(() => runTvTimeImport(data, options));
    if (shouldCancel()) return 'cancelled';
    progress.markComplete();
    return result;
  }

  /** Never rejects: a failure shows in the progress view. */
  async function start(pick: PickFile, onRead?: OnRead): Promise<Outcome> {
    if (run.isActive()) return 'cancelled';
    progress.reset();
    progress.markReading();
    run.begin();
    const outcome = await importFile(pick, onRead).catch((failure: unknown) => {
      progress.markError(errorMessage(failure));
      return 'failed' as const;
    });
    run.end();
    return outcome;
  }

  return {
    start,
    reset: progress.reset,
    isRunning: run.isRunning,
    /** The props of `TvTimeImportProgressView`. */
    view: {
      displayPct,
      percentLabel,
      stages,
      counters,
      etaLabel,
      complete,
      error,
      cancelling: run.cancelling,
      onCancel: run.cancel,
    },
  };
}

let hasBadges = Promise.resolve(false);

/** Resolves to whether the import has queued badges to celebrate. A failure is only logged. */
export function unlockImportBadges(tag: LogTag): Promise<boolean> {
  hasBadges = evaluateBadgesAfterImport().then(
    ({ newlyUnlocked }) => newlyUnlocked.length > 0,
    (error: unknown) => {
      logWarning(tag, error);
      return false;
    },
  );
  return hasBadges;
}

/** The same for a screen that can open while the badges are still evaluated. */
export const hasImportBadges = () => hasBadges;

/** Leaves the full ring on screen for a moment before the summary replaces it. */
export const holdSuccess = () => pause(SUCCESS_MS);
