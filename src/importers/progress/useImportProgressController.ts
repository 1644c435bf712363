import { useEffect, useState, useSyncExternalStore } from 'react';

import { createStore } from '@/core/async/store';
import { numberOf } from '@/core/values/jsonValues';
import { translate } from '@/i18n/i18n';
import type { ImportPlan } from '@/importers/tvtime/types';

import { formatImportEta } from './importTexts';
import {
  applyPlan,
  applyProgressTick,
  blendPhaseFrac,
  computeTargetProgress,
  emptyCounters,
  estimateRemainingSec,
  IMPORT_STAGES,
  type ImportPhase,
  type ImportProgressEvent,
  type ImportStage,
  RUNNING_CAP,
  shownPhase,
  simulatePhaseFrac,
  stageStatus,
} from './stageModel';

const TICK_MS = 80;
/** The share of the remaining distance that the display covers in one tick. */
const RUNNING_STEP = 0.18;
const FINISHING_STEP = 0.28;

function timeline(phase: ImportPhase, complete: boolean) {
  const stages = IMPORT_STAGES.map((stage): ImportStage => ({
    ...stage,
    status: stageStatus(stage.key, phase, complete),
  }));
  return { phase, complete, stages };
}

const initialState = () => ({
  ...timeline('reading', false),
  displayPct: 0,
  percentLabel: 0,
  counters: emptyCounters(),
  etaLabel: formatImportEta(translate, null),
  error: null as string | null,
});

const phaseStart = (currentPhase: ImportPhase) => ({
  currentPhase,
  phaseStartedAt: Date.now(),
  phaseRealFraction: 0,
  phaseHasCounts: false,
});

const runStart = () => ({
  ...phaseStart('reading'),
  runStartedAt: Date.now(),
  finished: false,
  targetFraction: 0.02,
});

function createController() {
  const store = createStore(initialState());
  let run = runStart();

  function switchPhase(phase: ImportPhase): void {
    if (!phase || phase === run.currentPhase) return;
    run = { ...run, ...phaseStart(phase) };
    store.set(timeline(phase, store.get().complete));
  }

  function show(displayPct: number, etaLabel = store.get().etaLabel): void {
    const shown = store.get();
    // The display approaches its target forever; steps that nobody can see cost no render.
    if (Math.abs(displayPct - shown.displayPct) < 1e-6 && etaLabel === shown.etaLabel) return;
    store.set({ displayPct, percentLabel: Math.round(displayPct * 100), etaLabel });
  }

  function tick(): void {
    const shownFraction = store.get().displayPct;
    if (run.finished) {
      const next = shownFraction + (1 - shownFraction) * FINISHING_STEP;
      return show(next >= 0.995 ? 1 : next);
    }
    const now = Date.now();
    const simulated = simulatePhaseFrac(now - run.phaseStartedAt, run.currentPhase);
    const fraction = blendPhaseFrac(run.phaseRealFraction, simulated, run.phaseHasCounts);
    const target = Math.min(RUNNING_CAP, computeTargetProgress(run.currentPhase, fraction));
    run.targetFraction = Math.max(run.targetFraction, target);
    const next = shownFraction + (run.targetFraction - shownFraction) * RUNNING_STEP;
    show(next, formatImportEta(translate, estimateRemainingSec(next, run.runStartedAt, now)));
  }

  const actions = {
    markReading: () => switchPhase('reading'),
    onStage(stage: string) {
      if (stage === 'reading') switchPhase('reading');
    },
    onPlan(plan?: ImportPlan | null) {
      store.set({ counters: applyPlan(store.get().counters, plan) });
    },
    onPhase(phase: ImportPhase) {
      if (phase !== 'done') switchPhase(shownPhase(phase));
    },
    onProgress(event?: ImportProgressEvent | null) {
      if (!event) return;
      const total = numberOf(event.total);
      if (total > 0) {
        run.phaseHasCounts = true;
        run.phaseRealFraction = Math.min(1, numberOf(event.done) / total);
      }
      store.set({ counters: applyProgressTick(store.get().counters, event) });
    },
    markComplete() {
      run.finished = true;
      store.set({ ...timeline('finalize', true), etaLabel: formatImportEta(translate, 5) });
    },
    markError(message?: string | null) {
      run.finished = true;
      store.set({ error: message || translate('import.common.importFailed') });
    },
    reset() {
      run = runStart();
      store.set(initialState());
    },
  };
  return { store, tick, actions };
}

export type ImportProgressState = ReturnType<typeof initialState> &
  ReturnType<typeof createController>['actions'];

/** Turns an import's uneven events into a smooth percentage. The actions keep their identity. */
export function useImportProgressController(): ImportProgressState {
  const [{ store, tick, actions }] = useState(createController);
  useEffect(() => {
    const ticker = setInterval(tick, TICK_MS);
    return () => clearInterval(ticker);
  }, [tick]);
  return { ...useSyncExternalStore(store.subscribe, store.get), ...actions };
}
