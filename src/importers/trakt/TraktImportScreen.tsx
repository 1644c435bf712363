import { useNavigation } from '@react-navigation/native';

import { settings } from '@/core/settings';
import { useTranslation } from '@/i18n/useTranslation';
import { localizedTraktPhase } from '@/importers/progress/importTexts';
import { ImportFrame } from '@/importers/screenKit/ImportFrame';
import { ImportRunning } from '@/importers/screenKit/ImportRunning';
import {
  AccentButton,
  ErrorLine,
  ExportSteps,
  ImportDone,
  ImportPage,
} from '@/importers/screenKit/importViews';

import type { TraktImportResult } from './runTraktImport';
import { useTraktImport } from './useTraktImport';

const STATS = [
  { count: 'moviesRated', label: 'movieScores', muted: false },
  { count: 'showsRated', label: 'seriesScores', muted: false },
  { count: 'episodesRated', label: 'episodeScores', muted: false },
  { count: 'replaced', label: 'scoresReplaced', muted: true },
  { count: 'moviesWatched', label: 'moviesWatched', muted: false },
  { count: 'showsWatched', label: 'showsUpdated', muted: false },
  { count: 'episodesLogged', label: 'episodesLogged', muted: false },
  { count: 'watchlistAdded', label: 'watchlistAdded', muted: false },
  { count: 'failed', label: 'couldntSave', muted: true },
] as const;

function TraktDone({ result }: { result: TraktImportResult }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const stats = STATS.map(({ count, label, muted }) => ({
    label: t(`import.trakt.stats.${label}`),
    value: result[count],
    muted,
  }));
  const { failed, ...saved } = result;
  const isFailure = failed > 0 && !Object.values(saved).some(Boolean);
  return (
    <ImportDone
      isFailure={isFailure}
      heading={t(isFailure ? 'import.common.nothingAdded' : 'import.trakt.doneTitle')}
      line={t(isFailure ? 'import.common.nothingSaved' : 'import.trakt.doneSub')}
      stats={stats.filter(({ value }) => value > 0)}
      action={{
        label: t('import.common.seeMyVotes'),
        onPress: () => navigation.navigate('MyVotes'),
      }}
      onDone={() => navigation.goBack()}
    />
  );
}

export function TraktImportScreen() {
  const { t } = useTranslation();
  const { run, fileName, error, phase, progress, result, pickAndRun } = useTraktImport();
  return (
    <ImportFrame title={t('import.trakt.title')} isRunning={run.isRunning}>
      {result ? (
        <TraktDone result={result} />
      ) : run.isRunning ? (
        <ImportRunning
          progress={progress}
          label={localizedTraktPhase(t, phase)}
          caption={fileName}
          cancelling={run.cancelling}
          onCancel={run.cancel}
        />
      ) : (
        <ImportPage
          icon="sync-circle-outline"
          heading={t('import.trakt.heroTitle')}
          line={t('import.trakt.heroSub')}
        >
          <ExportSteps
            title={t('import.trakt.stepsTitle')}
            steps={[
              t('import.trakt.steps.settings'),
              t('import.trakt.steps.download'),
              t('import.trakt.steps.pick'),
            ]}
            linkLabel={t('import.trakt.openSettings')}
            url={`${settings.traktWebsiteUrl}/settings/data`}
          />
          <ErrorLine error={error} />
          <AccentButton
            icon="archive-outline"
            label={t('import.trakt.chooseZip')}
            onPress={pickAndRun}
          />
        </ImportPage>
      )}
    </ImportFrame>
  );
}
