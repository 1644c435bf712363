import {
  StackActions,
  useFocusEffect,
  useNavigation,
  usePreventRemove,
} from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { BackHandler, Platform } from 'react-native';

import { getPerformanceDiagnosticsEnabled } from '@/core/account/diagnosticsFlag';
import { errorMessage } from '@/core/backend/errorMessage';
import { useLoad } from '@/core/loading/useLoad';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { copyText } from '@/platform/clipboard';
import { showDialog } from '@/platform/dialog';
import { shareFile } from '@/platform/shareFile';
import { confirmAction } from '@/ui/sheet/confirmAction';
import { useTabBarScrollContext } from '@/ui/tabBar/TabBarScrollProvider';

import {
  collectEnvironment,
  type DiagnosticsEnvironment,
  sampleCpu,
  sampleMemory,
  sessionId,
  startFrameSession,
  stopFrameSession,
} from './instrumentation';
import {
  buildExportPayload,
  type PerformanceReport,
  type StepSamples,
  submitPerformanceDiagnosticsReport,
} from './report';
import { PerformanceTestCancelledError, runPerformanceDiagnosticsTest } from './testRunner';

const LIVE_INTERVAL_MS = 2_000;

type Live = StepSamples & { environment: DiagnosticsEnvironment };

/** Whether the user may use the screen; it closes otherwise. */
export function useDiagnosticsAccess(): boolean {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const access = useLoad(getPerformanceDiagnosticsEnabled, {
    onLoad(isEnabled) {
      if (!isEnabled) navigation.goBack();
    },
    onError(error) {
      showDialog(
        t('performanceDiagnostics.alerts.accessTitle'),
        errorMessage(error) || t('performanceDiagnostics.alerts.accessFailed'),
      );
      navigation.goBack();
    },
  });
  return access.data === true;
}

/** Reports the figures of every interval until the returned function is called. */
function watchLiveFigures(onFigures: (live: Live) => void): () => void {
  const session = sessionId('live');
  let environment: DiagnosticsEnvironment | undefined;
  let isStopped = false;

  async function refresh() {
    environment ??= await collectEnvironment();
    const [memory, cpu] = [await sampleMemory(), await sampleCpu()];
    const frames = await stopFrameSession(session);
    if (isStopped) return;
    startFrameSession(session);
    onFigures({ environment, memory, cpu, frames });
  }

  // After a failure the last figures stay on screen.
  const refreshQuietly = () => void refresh().catch(() => {});
  startFrameSession(session);
  refreshQuietly();
  const timer = setInterval(refreshQuietly, LIVE_INTERVAL_MS);
  return () => {
    isStopped = true;
    clearInterval(timer);
    stopFrameSession(session).catch(() => {});
  };
}

export function useLiveFigures(isPaused: boolean): Live | null {
  const [live, setLive] = useState<Live | null>(null);
  useFocusEffect(useCallback(() => (isPaused ? undefined : watchLiveFigures(setLive)), [isPaused]));
  return live;
}

/** The scripted test, during which the screen cannot be left without cancelling. */
export function usePerformanceTest() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const tabBarScrollContext = useTabBarScrollContext();
  const [report, setReport] = useState<PerformanceReport | null>(null);
  const [step, setStep] = useState(1);
  const controller = useRef<AbortController>(null);
  const cancel = () => controller.current?.abort();

  /** The test opens the profile above this screen; that must hide neither Cancel nor the outcome. */
  function uncover() {
    const stack = navigation.getState();
    const name = 'PerformanceDiagnostics';
    if (stack?.routes.slice(0, -1).some((route) => route.name === name)) {
      navigation.dispatch({ ...StackActions.popTo(name), target: stack.key });
    }
  }

  const test = useAction(
    () => {
      setReport(null);
      controller.current = new AbortController();
      const { signal } = controller.current;
      function onProgress(number: number) {
        setStep(number);
        uncover();
      }
      const options = { signal, tabBarScrollContext, onProgress };
      return runPerformanceDiagnosticsTest(options).finally(uncover);
    },
    {
      onSuccess: setReport,
      onError(message, error) {
        if (error instanceof PerformanceTestCancelledError) {
          showDialog(
            t('performanceDiagnostics.alerts.testCancelledTitle'),
            t('performanceDiagnostics.alerts.testCancelledBody'),
          );
        } else
          showDialog(
            t('performanceDiagnostics.alerts.testFailedTitle'),
            message || t('performanceDiagnostics.alerts.testFailedBody'),
          );
      },
    },
  );
  const isRunning = test.isBusy;

  // Signing out removes the screen without asking.
  useEffect(() => () => controller.current?.abort(), []);

  usePreventRemove(isRunning, async ({ data }) => {
    // The test's own tab changes pop this stack: those are blocked without a question.
    if (!navigation.isFocused()) return;
    const confirmed = await confirmAction({
      title: t('performanceDiagnostics.alerts.testRunningTitle'),
      message: t('performanceDiagnostics.alerts.testRunningBody'),
      cancelLabel: t('performanceDiagnostics.actions.stay'),
      confirmLabel: t('performanceDiagnostics.alerts.cancelTestAction'),
      destructive: true,
    });
    if (!confirmed) return;
    cancel();
    navigation.dispatch(data.action);
  });

  useFocusEffect(
    useCallback(() => {
      if (!isRunning || Platform.OS === 'web') return;
      const subscription = BackHandler.addEventListener('hardwareBackPress', () => true);
      return () => subscription.remove();
    }, [isRunning]),
  );

  return { report, step, isRunning, start: test.run, cancel };
}

export function useReportActions() {
  const { t } = useTranslation();

  const exportReport = useAction(
    async (report: PerformanceReport) => {
      const { summary, json } = buildExportPayload(report);
      const content = JSON.stringify(json, null, 2);
      await copyText(`${summary}\n\n----- JSON -----\n${content}`);
      const isShared = await shareFile({
        name: 'vondrel-performance-report.json',
        mimeType: 'application/json',
        content,
        dialogTitle: t('performanceDiagnostics.exportDialogTitle'),
      });
      if (!isShared)
        showDialog(
          t('performanceDiagnostics.alerts.reportCopiedTitle'),
          t('performanceDiagnostics.alerts.reportCopiedBody'),
        );
    },
    {
      onError: (message) =>
        showDialog(
          t('performanceDiagnostics.alerts.exportFailedTitle'),
          message || t('performanceDiagnostics.alerts.exportFailedBody'),
        ),
    },
  );

  const sendReport = useAction(submitPerformanceDiagnosticsReport, {
    onSuccess: ({ id }) =>
      showDialog(
        t('performanceDiagnostics.alerts.reportSentTitle'),
        t('performanceDiagnostics.alerts.reportSentBody', { id: id.slice(0, 8) }),
      ),
    onError: (message) =>
      showDialog(
        t('performanceDiagnostics.alerts.sendFailedTitle'),
        message || t('performanceDiagnostics.alerts.sendFailedBody'),
      ),
  });

  return { exportReport, sendReport };
}
