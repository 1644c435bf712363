import { createContext, type PropsWithChildren, useContext } from 'react';
import { StyleSheet, View } from 'react-native';

import { askAboutTick, closeQuickFeedback, openQuickFeedback } from './quickFeedback';

const quickFeedback = { openQuickFeedback, askAboutTick, closeQuickFeedback };

const QuickFeedbackContext = createContext<typeof quickFeedback | null>(null);

/** Lets every screen below ask for a quick reaction; the prompt itself is a route. */
export function QuickFeedbackProvider({ children }: PropsWithChildren) {
  return (
    <QuickFeedbackContext.Provider value={quickFeedback}>
      <View style={styles.fill}>{children}</View>
    </QuickFeedbackContext.Provider>
  );
}

export function useQuickFeedback(): typeof quickFeedback {
  const value = useContext(QuickFeedbackContext);
  if (!value) throw new Error('useQuickFeedback() must be used within QuickFeedbackProvider.');
  return value;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
