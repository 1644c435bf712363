import { useState } from 'react';

import { bumpEpoch, invalidateAll } from '@/core/loading/epochs';
import { translate } from '@/i18n/i18n';
import { pickImdbCsv, readLocalTextFile } from '@/importers/files/importFiles';
import { defaultImdbListName } from '@/importers/progress/importTexts';
import type { ImportProgressEvent, RunOptions } from '@/importers/progress/stageModel';
import { explainFailure, failureText } from '@/importers/screenKit/explainFailure';
import { importInOneTab, useImportRun } from '@/importers/useImportRun';

import {
  type ImdbCsvItem,
  type ImdbCsvParseResult,
  parseImdbCsv,
  textLooksLikeImdbCsv,
} from './parseImdbCsv';
import {
  type ImdbListImportResult,
  type ImdbRatingsImportResult,
  runImdbListImport,
  runImdbRatingsImport,
} from './runImdbImport';

export type ImdbImportStep = 'idle' | 'type' | 'name' | 'ratings-confirm' | 'importing' | 'done';
export type ImdbImportResult = ImdbListImportResult | ImdbRatingsImportResult;

type ImdbFile = ImdbCsvParseResult & { name: string };

/** Null when the picker is cancelled. Throws the text for the error line. */
async function pickImdbFile(): Promise<ImdbFile | null> {
  const picked = await pickImdbCsv();
  if (!picked) return null;
  const text = await readLocalTextFile(picked.uri).catch(
    explainFailure('import.imdb.errors.readFile'),
  );
  if (!textLooksLikeImdbCsv(text)) throw new Error(translate('import.imdb.errors.notImdb'));
  const parsed = await parseImdbCsv(text).catch(explainFailure('import.imdb.errors.readFile'));
  if (!parsed.items.length) throw new Error(translate('import.imdb.errors.noTitles'));
  return { ...parsed, name: picked.name };
}

export function useImdbImport() {
  const run = useImportRun();
  const [step, setStep] = useState<ImdbImportStep>('idle');
  const [file, setFile] = useState<ImdbFile | null>(null);
  const [listName, setListName] = useState('');
  const [error, setError] = useState<string | null>(null);
  const [progress, setProgress] = useState<ImportProgressEvent>({ done: 0, total: 0 });
  const [result, setResult] = useState<ImdbImportResult | null>(null);

  function goTo(next: ImdbImportStep): void {
    setError(null);
    setStep(next);
  }

  function showFailure(failure: unknown): null {
    setError(failureText(failure));
    return null;
  }

  async function pickAndParse(): Promise<void> {
    setError(null);
    const picked = await pickImdbFile().catch(showFailure);
    if (!picked || run.isActive()) return;
    setFile(picked);
    setListName(defaultImdbListName(translate, picked.name));
    goTo('type');
  }

  async function start(
    runner: (items: ImdbCsvItem[], options: RunOptions) => Promise<ImdbImportResult>,
  ): Promise<void> {
    if (!file || run.isActive()) return;
    run.begin();
    setProgress({ done: 0, total: file.stats.total });
    goTo('importing');
    const options = { onProgress: setProgress, shouldCancel: run.shouldCancel };
    const counts = await importInOneTab(() => runner(file.items, options)).catch(showFailure);
    run.end();
    // Also after a stop or a failure: what was written stays.
    bumpEpoch('watchlist');
    if (!counts || run.shouldCancel()) return setStep(step);
    invalidateAll();
    setResult(counts);
    setStep('done');
  }

  return {
    step,
    goTo,
    file,
    listName,
    setListName,
    error,
    progress,
    result,
    run,
    pickAndParse,
    async startListImport() {
      if (listName.trim())
        await start((items, options) => runImdbListImport(items, { ...options, listName }));
    },
    startRatingsImport: (replaceExisting: boolean) =>
      start((items, options) => runImdbRatingsImport(items, { ...options, replaceExisting })),
  };
}
