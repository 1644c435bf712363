import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { useTranslation } from '@/i18n/useTranslation';
import { prepareHome } from '@/importers/prepareHome';
import { TvTimeImportProgressView } from '@/importers/progress/TvTimeImportProgressView';
import {
  holdSuccess,
  unlockImportBadges,
  useTvTimeImport,
} from '@/importers/tvtime/useTvTimeImport';
import { OnboardingHeader } from '@/onboarding/frame/OnboardingHeader';
import { useOnboardingEnter } from '@/onboarding/frame/StepPage';
import type { OnboardingScreenProps } from '@/onboarding/routes';
import { Screen } from '@/ui/screen/Screen';

import { type OnboardingImportSummary, summarizeImport } from './importSummary';

/** Imports the picked file, once, and then gives way to the summary. */
export function OnboardingImportProgressScreen({
  navigation,
  route: { params: file },
}: OnboardingScreenProps<'OnboardingImportProgress'>) {
  const { t } = useTranslation();
  const enter = useOnboardingEnter();
  const [summary, setSummary] = useState<OnboardingImportSummary>();
  const tvTime = useTvTimeImport({
    readCsv: 'onboarding.import.progress.csvReadError',
    readArchive: 'onboarding.import.progress.archiveExtractError',
    noData: 'onboarding.import.progress.noDataFound',
  });

  function openDone(figures: OnboardingImportSummary) {
    // Both the button and the timer lead here, and the member may have gone back meanwhile.
    if (!navigation.isFocused()) return;
    navigation.replace('OnboardingImportDone', { fileName: file.name, summary: figures });
  }

  const runImport = useEffectEvent(async () => {
    const result = await tvTime.start(async () => file);
    if (result === 'failed') return;
    if (result === 'cancelled') return navigation.goBack();
    const figures = summarizeImport(result);
    setSummary(figures);
    await Promise.all([
      unlockImportBadges('[OnboardingImport] badge evaluate failed:'),
      prepareHome(),
    ]);
    await holdSuccess();
    openDone(figures);
  });
  const started = useRef(false);
  useEffect(() => {
    if (started.current) return;
    started.current = true;
    void runImport();
  }, []);

  return (
    <Screen>
      <OnboardingHeader
        step={5}
        labelKey="onboarding.header.importFromTvTime"
        showBack={!!tvTime.view.error}
      />
      <Animated.View style={[styles.body, enter]}>
        <TvTimeImportProgressView
          {...tvTime.view}
          fileName={file.name}
          onTryAgain={() => navigation.goBack()}
          exploreLabel={t('onboarding.footer.continue')}
          onExplore={summary && (() => openDone(summary))}
        />
      </Animated.View>
    </Screen>
  );
}

const styles = StyleSheet.create({ body: { flex: 1 } });
