/*
 * Holds the state of one import and picks which of three views to show. The landing page starts
 * the run, the hook supplies the progress, and the stored result switches to the summary. A
 * successful run goes through badge unlocking and a short hold before that switch. The badge
 * overlay sits beside the views, so it can appear over whichever one is showing.
 */
import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { BadgeRewardOverlay } from '@/gamification/badges/BadgeRewardOverlay';
import { useTranslation } from '@/i18n/useTranslation';
import { ImportCompleteView } from '@/importers/complete/ImportCompleteView';
import { pickTvTimeZip } from '@/importers/files/importFiles';
import { prepareHome } from '@/importers/prepareHome';
import { formatDebugHistoryResult } from '@/importers/progress/importTexts';
import { TvTimeImportProgressView } from '@/importers/progress/TvTimeImportProgressView';
import { ImportFrame } from '@/importers/screenKit/ImportFrame';
import { mayBeExport } from '@/importers/tvtime/exportName';
import { findHistory } from '@/importers/tvtime/read/history';
import type { HistoryMap, TvTimeImportResult } from '@/importers/tvtime/types';
import {
  holdSuccess,
  unlockImportBadges,
  useTvTimeImport,
} from '@/importers/tvtime/useTvTimeImport';

import { TvTimeImportLanding } from './TvTimeImportLanding';

/** One TV Time import: the landing page, the progress, new badges and the summary. */
export function ImportScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [fileName, setFileName] = useState('');
  const [historyMap, setHistoryMap] = useState<HistoryMap | null>(null);
  const [zipError, setZipError] = useState<string | null>(null);
  const [result, setResult] = useState<TvTimeImportResult | null>(null);
  const [celebrates, setCelebrates] = useState(false);
  const debug = useDebugCheck(historyMap);
  // These are translation keys, not translated texts.
  const { start, reset, isRunning, view } = useTvTimeImport({
    readCsv: 'import.tvTime.errors.readCsv',
    readArchive: 'import.tvTime.errors.readExport',
    noData: 'import.tvTime.errors.noData',
  });

  // Clears the previous refusal first, so an old error does not outlast a new choice. A picker
  // that gives no file passes through without an error, while a file with a foreign extension sets
  // the message that the landing page shows.
  async function pickExport() {
    setZipError(null);
    const file = await pickTvTimeZip();
    if (!file || mayBeExport(file.name, ['zip', 'csv', 'txt', 'tsv'])) return file;
    setZipError(t('import.tvTime.errors.invalidExportDetailed'));
    return null;
  }

  async function importFromZip() {
    const outcome = await start(pickExport, (data, file) => {
      setFileName(data.mainFileName || file.name);
      // An empty map is stored as null, which keeps the debug card off the landing page.
      setHistoryMap(data.historyMap.size > 0 ? data.historyMap : null);
    });
    // Past this line the outcome is the import result, so nothing below runs for a cancelled or
    // failed import.
    if (outcome === 'cancelled' || outcome === 'failed') return;
    // Not awaited, so preparing the home page does not delay the badges or the summary.
    void prepareHome();
    setCelebrates(await unlockImportBadges('[Import] badge evaluate failed:'));
    await holdSuccess();
    // Set last, because a result takes precedence over the progress view and would end the success
    // state before its hold is over.
    setResult(outcome);
  }

  const goBack = () => navigation.goBack();
  const openLibrary = () =>
    navigation.navigate('Library', { screen: 'WatchlistHome', initial: false, pop: true });

  // The order of the checks matters. A result wins over everything, and a finished or failed run
  // stays on the progress view until a result arrives or the member tries again.
  return (
    <ImportFrame title={t('import.tvTime.title')} isRunning={isRunning}>
      {result ? (
        <ImportCompleteView
          result={result}
          fileName={fileName}
          onExplore={openLibrary}
          onBack={goBack}
        />
      ) : isRunning || view.complete || view.error ? (
        <TvTimeImportProgressView
          {...view}
          fileName={fileName}
          onTryAgain={reset}
          onExplore={openLibrary}
        />
      ) : (
        <TvTimeImportLanding
          zipError={zipError}
          onImport={importFromZip}
          onBack={goBack}
          debug={debug}
        />
      )}
      <BadgeRewardOverlay
        active={celebrates}
        onDone={() => {
          // Cleared before the focus check, so the overlay also ends when the member is on another
          // tab.
          setCelebrates(false);
          // The run goes on when the member switches tabs; it must not pull them back.
          if (navigation.isFocused()) navigation.navigate('Badges');
        }}
      />
    </ImportFrame>
  );
}

/**
 * The state hooks stand before the early return, since React needs the same hooks on every render.
 * A null map gives null, and the landing page then leaves out the debug card.
 */
function useDebugCheck(historyMap: HistoryMap | null) {
  const { t } = useTranslation();
  const [debugQuery, setDebugQuery] = useState('');
  const [debugResult, setDebugResult] = useState<string | null>(null);
  if (!historyMap) return null;
  // The lookup runs only on request, not on each keystroke, so the shown result belongs to the
  // query at the time of the last check.
  const checkDebugName = () =>
    setDebugResult(formatDebugHistoryResult(t, debugQuery, findHistory(historyMap, debugQuery)));
  return { debugQuery, setDebugQuery, debugResult, onDebugCheck: checkDebugName };
}
