import { type ComponentProps, useState } from 'react';
import { StyleSheet } from 'react-native';

import { FeedbackToast } from './FeedbackToast';
import { LiveRegion } from './LiveRegion';

type Options = Pick<
  ComponentProps<typeof FeedbackToast>,
  'duration' | 'bottom' | 'actionLabel' | 'onAction'
>;

export type ShowToast = (message: string, options?: Options) => void;

/** A screen's toast: render `toast` as the screen's last child. An empty message hides it. */
export function useToast() {
  const [shown, setShown] = useState<Options & { message: string }>();
  const showToast: ShowToast = (message, options) =>
    setShown(message ? { message, ...options } : undefined);
  const toast = (
    <LiveRegion aria-live="polite" style={styles.region}>
      {shown && (
        <FeedbackToast
          {...shown}
          restartKey={shown}
          // Another message may have arrived while this one faded out.
          onHide={() => setShown((latest) => (latest === shown ? undefined : latest))}
        />
      )}
    </LiveRegion>
  );
  return { toast, showToast };
}

const styles = StyleSheet.create({
  region: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'box-none' },
});
