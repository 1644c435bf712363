import { useNavigation } from '@react-navigation/native';
import { useDeferredValue, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useRouteParams } from '@/core/navigation';

import type { QuickFeedbackItem } from './items';
import { consumeQuickFeedbackCallbacks } from './navigateToQuickFeedback';
import { notifyQuickFeedbackClosed, notifyQuickFeedbackOpened } from './openState';
import { QuickFeedbackSheet } from './QuickFeedbackSheet';

declare global {
  interface RouteParams {
    QuickFeedback: { item: QuickFeedbackItem; callbackId?: string } | undefined;
  }
}

/** Renders the prompt over the screen below. */
export function QuickFeedbackScreen() {
  const navigation = useNavigation();
  const { item, callbackId } = useRouteParams('QuickFeedback') ?? {};
  // Taken once per request: a second render must find them again.
  const [taken, setTaken] = useState(() => take(callbackId));
  if (taken.callbackId !== callbackId) setTaken(take(callbackId));
  const closed = useRef(false);
  // The sheet is large. Rendered in steps, it doesn't hold up the tick's own animation.
  const isReady = useDeferredValue(true, false);

  useEffect(() => {
    notifyQuickFeedbackOpened();
    return notifyQuickFeedbackClosed;
  }, []);

  useEffect(() => {
    if (!item && navigation.canGoBack()) navigation.goBack();
  }, [item, navigation]);
  if (!item || !isReady) return null;

  function close() {
    // A save may end after the member has skipped it; going back twice would leave the screen below.
    if (closed.current) return;
    closed.current = true;
    taken.callbacks.onClosed?.();
    if (navigation.canGoBack()) navigation.goBack();
  }
  return (
    <View style={styles.fill}>
      <QuickFeedbackSheet
        key={`${item.tmdbId}:${item.seasonNumber}:${item.episodeNumber}`}
        item={item}
        onSaved={taken.callbacks.onSaved}
        onClose={close}
      />
    </View>
  );
}

function take(callbackId: string | undefined) {
  return { callbackId, callbacks: consumeQuickFeedbackCallbacks(callbackId) };
}

const styles = StyleSheet.create({ fill: { flex: 1, backgroundColor: 'transparent' } });
