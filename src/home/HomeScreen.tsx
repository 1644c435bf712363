import { type ComponentType, useEffect, useState } from 'react';

import { useAppReady } from '@/core/appReady';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { closeKeyboardOnDrag } from '@/platform/closeKeyboardOnDrag';
import { ScrollPage } from '@/ui/list/List';
import { CrossFade } from '@/ui/motion/CrossFade';
import { Screen } from '@/ui/screen/Screen';
import { ErrorState } from '@/ui/states/ErrorState';
import { useToast } from '@/ui/states/useToast';

import { HomeContent } from './HomeContent';
import { HomeHeader } from './HomeHeader';
import { HomeLoadingSkeleton } from './HomeSkeletons';
import { useHome } from './useHome';

type Sheet = ComponentType<{ visible: boolean; onClose: () => void }>;

const loadFeedbackSheet = async () =>
  (await import('@/profile/feedback/SendFeedbackSheet')).SendFeedbackSheet;
const loadUpcomingChooser = async () => (await import('./UpcomingChooser')).UpcomingChooser;

/** A sheet whose code is loaded when it is first opened. Render `element` in the screen. */
function useLazySheet(load: () => Promise<Sheet>, onError: () => void) {
  const [state, setState] = useState<{ Sheet: Sheet; visible: boolean }>();
  const { run } = useAction(load, {
    tag: '[Home] sheet failed to load:',
    onSuccess: (Loaded) => setState({ Sheet: Loaded, visible: true }),
    onError,
  });
  return {
    open: () => void run(),
    element: state && (
      <state.Sheet visible={state.visible} onClose={() => setState({ ...state, visible: false })} />
    ),
  };
}

/** The first screen of a signed-in member. */
export function HomeScreen() {
  const { t } = useTranslation();
  const { markHomeReady } = useAppReady();
  // Before any data: the launch overlay fades over the placeholder, also without a network.
  useEffect(markHomeReady, [markHomeReady]);
  const { toast, showToast } = useToast();
  const home = useHome(showToast);
  const reportSheetFailure = () => showToast(t('common.screenLoadFailed'));
  const feedback = useLazySheet(loadFeedbackSheet, reportSheetFailure);
  const chooser = useLazySheet(loadUpcomingChooser, reportSheetFailure);
  const { data, error, isRefreshing } = home.main;
  const { isLoading } = home;

  return (
    <Screen testID="home">
      <HomeHeader onFeedback={feedback.open} />
      <ScrollPage
        tab="Home"
        inset={0}
        refreshing={isRefreshing}
        onRefresh={home.refresh}
        {...closeKeyboardOnDrag}
        showsVerticalScrollIndicator={false}
        // The placeholder has no control by which a keyboard could scroll it.
        scrollEnabled={!isLoading}
      >
        {error && (
          <ErrorState
            inline={!!data}
            icon="cloud-offline-outline"
            message={t('home.loadError')}
            onRetry={home.refresh}
          />
        )}
        <CrossFade loading={isLoading} skeleton={<HomeLoadingSkeleton />}>
          {data && <HomeContent home={home} data={data} onSeeUpcoming={chooser.open} />}
        </CrossFade>
      </ScrollPage>
      {feedback.element}
      {chooser.element}
      {toast}
    </Screen>
  );
}
