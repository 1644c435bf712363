import type { Translate } from '@/i18n/textKeys';
import { baseName } from '@/importers/files/entries';
import type { TvTimeHistoryEntry } from '@/importers/tvtime/types';

import type { ImportPhase, ImportStage } from './stageModel';

function localizedImportStageTitle(t: Translate, key: string): string {
  return t(`import.progress.stages.${key}`, { defaultValue: key });
}

export function localizeImportStages(t: Translate, stages: ImportStage[]): ImportStage[] {
  return stages.map((stage) => ({ ...stage, title: localizedImportStageTitle(t, stage.key) }));
}

export function formatImportEta(t: Translate, seconds: number | null): string {
  if (seconds === null || !Number.isFinite(seconds)) return t('import.progress.eta.calculating');
  if (seconds <= 5) return t('import.progress.eta.almostDone');
  if (seconds < 60) {
    return t('import.progress.eta.secondsRemaining', { count: Math.max(8, Math.round(seconds)) });
  }
  if (seconds < 90) return t('import.progress.eta.aboutMinute');
  const count = Math.round(seconds / 60);
  return count <= 3
    ? t('import.progress.eta.minutesRemaining', { count })
    : t('import.progress.eta.fewMinutes');
}

export function localizedTraktPhase(t: Translate, phase: ImportPhase): string {
  return t(`import.trakt.phases.${phase}`, { defaultValue: t('import.common.importing') });
}

export function formatImdbMatchingProgress(t: Translate, done: number, total: number): string {
  return t('import.imdb.matchingProgress', { done, total });
}

/** The bare id of a list or an export, by which IMDb often names its files. */
const BARE_ID = /^(ls\d+|[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12})\b/i;

/**
 * The file's name. A bare id gives none, so the member has to name the list: with one default for
 * all, the next such list would be joined with it.
 */
export function defaultImdbListName(t: Translate, fileName = ''): string {
  const name = baseName(fileName)
    .replace(/\.[a-z0-9]+$/i, '')
    .trim();
  return BARE_ID.test(name) ? '' : name || t('import.imdb.defaultListName');
}

export function formatDebugHistoryResult(
  t: Translate,
  query: string,
  entry?: TvTimeHistoryEntry | null,
): string {
  if (!entry) return t('import.debug.noHistory', { query });
  const last = entry.lastWatchedAt ?? t('import.debug.unknown');
  // eslint-disable-next-line local/no-key-counts -- what the export lists, specials included
  return t('import.debug.historyFound', { count: entry.episodes.size, last });
}
