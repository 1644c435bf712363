import {
  createContext,
  type PropsWithChildren,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react';
import { StyleSheet } from 'react-native';

import { subscribeXpFeedbackCheck } from '@/core/rewardSignals';
import { mustRewardsWait, subscribeRewardsWait } from '@/gamification/rewardsWait';
import { useTranslation } from '@/i18n/useTranslation';
import { ErrorBoundary } from '@/ui/screen/ErrorBoundary';
import { LiveRegion } from '@/ui/states/LiveRegion';

import { type LevelUp, watchAwards } from './awardWatcher';
import { LevelUpOverlay } from './LevelUpOverlay';
import { XpGainToast } from './XpGainToast';
import { localizedBuildXpToastMessage } from './xpLabels';
import type { XpEvent } from './xpRules';

const XpFeedbackContext = createContext({ requestXpCheck: async () => {} });

/** No screen calls this. @public */
export const useXpFeedback = () => useContext(XpFeedbackContext);

/** Shows a toast for each award and celebrates new levels. Both wait for prompts and sheets. */
export function XpFeedbackGate({
  userId,
  children,
}: PropsWithChildren<{ userId?: string | null }>) {
  const { t, language } = useTranslation();
  /** The first one is on screen. */
  const [toasts, setToasts] = useState<XpEvent[]>([]);
  const [levelUp, setLevelUp] = useState<LevelUp | null>(null);
  const held = useRef<XpEvent[]>([]);
  const watcher = useRef<ReturnType<typeof watchAwards>>(undefined);

  useEffect(
    () =>
      subscribeRewardsWait(() => {
        if (mustRewardsWait() || held.current.length === 0) return;
        const released = held.current.splice(0);
        setToasts((queue) => [...queue, ...released]);
      }),
    [],
  );

  useEffect(() => {
    if (!userId) return;
    const awards = watchAwards(userId, {
      onAward(award) {
        if (mustRewardsWait()) held.current.push(award);
        else setToasts((queue) => [...queue, award]);
      },
      onLevelUp: setLevelUp,
    });
    watcher.current = awards;
    const unsubscribe = subscribeXpFeedbackCheck(awards.check);
    return () => {
      unsubscribe();
      awards.stop();
    };
  }, [userId]);

  const context = { requestXpCheck: async () => watcher.current?.check() };
  const [toast] = toasts;
  const message =
    toast &&
    localizedBuildXpToastMessage(t, { xp: toast.xp, eventType: toast.event_type, language });
  const hideLevelUp = () => setLevelUp(null);
  return (
    <XpFeedbackContext value={context}>
      {children}
      <LiveRegion
        role="status"
        aria-live="polite"
        aria-label={message && `${message.title}. ${message.subtitle}`}
        style={styles.toast}
      >
        {message && (
          // The key of the text: a screen reader would read each of a season's equal awards anew.
          <ErrorBoundary
            key={message.message}
            tag="[xp] toast failed to render:"
            onError={() => setToasts([])}
          >
            <XpGainToast
              {...message}
              restartKey={toast.id}
              onHide={() => setToasts((queue) => queue.slice(1))}
            />
          </ErrorBoundary>
        )}
      </LiveRegion>
      {levelUp && (
        <ErrorBoundary
          key={levelUp.level}
          tag="[xp] level-up failed to render:"
          onError={hideLevelUp}
        >
          <LevelUpOverlay {...levelUp} onDismiss={hideLevelUp} />
        </ErrorBoundary>
      )}
    </XpFeedbackContext>
  );
}

const styles = StyleSheet.create({
  toast: {
    position: 'absolute',
    top: 56,
    left: 0,
    right: 0,
    zIndex: 1000,
    alignItems: 'center',
    pointerEvents: 'none',
  },
});
