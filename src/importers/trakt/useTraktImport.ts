import { useState } from 'react';

import { guardAccount } from '@/core/account/currentUser';
import { translate } from '@/i18n/i18n';
import { extractZipEntries, pickTraktZip } from '@/importers/files/importFiles';
import { prepareHome } from '@/importers/prepareHome';
import type { ImportPhase, ImportProgressEvent } from '@/importers/progress/stageModel';
import { explainFailure, failureText } from '@/importers/screenKit/explainFailure';
import { importInOneTab, useImportRun } from '@/importers/useImportRun';

import { entriesLookLikeTrakt, parseTraktEntries, type TraktExport } from './parseTraktEntries';
import { runTraktImport, type TraktImportResult } from './runTraktImport';

/** Null when the picker is cancelled. Throws the text for the error line. */
async function pickTraktExport(): Promise<{ name: string; data: TraktExport } | null> {
  const checkAccount = guardAccount();
  const picked = await pickTraktZip();
  if (!picked) return null;
  const entries = await extractZipEntries(picked.uri).catch(
    explainFailure('import.trakt.errors.openZip'),
  );
  if (!entriesLookLikeTrakt(entries)) throw new Error(translate('import.trakt.errors.notTrakt'));
  const data = await parseTraktEntries(entries).catch(
    explainFailure('import.trakt.errors.readExport'),
  );
  checkAccount();
  if (!data.stats.hasAnything) throw new Error(translate('import.trakt.errors.noData'));
  return { name: picked.name || 'trakt.zip', data };
}

export function useTraktImport() {
  const run = useImportRun();
  const [fileName, setFileName] = useState('');
  const [error, setError] = useState<string | null>(null);
  const [phase, setPhase] = useState<ImportPhase>('ratings');
  const [progress, setProgress] = useState<ImportProgressEvent>({ done: 0, total: 0 });
  const [result, setResult] = useState<TraktImportResult | null>(null);

  function showFailure(failure: unknown): null {
    setError(failureText(failure));
    return null;
  }

  async function pickAndRun(): Promise<void> {
    setError(null);
    const picked = await pickTraktExport().catch(showFailure);
    // The button stays enabled while an archive is read, so another pick may have started a run.
    if (picked && !run.isActive()) await startImport(picked.data, picked.name);
  }

  async function startImport(data: TraktExport, name: string): Promise<void> {
    run.begin();
    setFileName(name);
    setPhase('ratings');
    setProgress({ done: 0, total: data.stats.totalUnits });
    const options = { onPhase: setPhase, onProgress: setProgress, shouldCancel: run.shouldCancel };
    const counts = await importInOneTab(() => runTraktImport(data, options)).catch(showFailure);
    setResult(run.shouldCancel() ? null : counts);
    run.end();
    if (counts) void prepareHome();
  }

  return { run, fileName, error, phase, progress, result, pickAndRun };
}
