import { type ComponentProps, type PropsWithChildren, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useBottomInset, useKeyboardInset } from '@/ui/screen/insets';

import { FeedbackToast } from './FeedbackToast';

type Options = Pick<
  ComponentProps<typeof FeedbackToast>,
  'duration' | 'actionLabel' | 'onAction'
> & {
  /** Its distance from the lower edge, where no tab bar is in the way. */
  bottom?: number;
};

export type ShowToast = (message: string, options?: Options) => void;

/** A screen's toast: render `toast` as the screen's last child. An empty message hides it. */
export function useToast() {
  const [shown, setShown] = useState<Options & { message: string }>();
  const showToast: ShowToast = (message, options) =>
    setShown(message ? { message, ...options } : undefined);
  const { bottom, ...options } = shown ?? {};
  const toast = (
    <ToastPlace bottom={bottom} takesTouches={!!shown?.actionLabel}>
      {shown && (
        <FeedbackToast
          {...options}
          message={shown.message}
          restartKey={shown}
          // Another message may have arrived while this one faded out.
          onHide={() => setShown((latest) => (latest === shown ? undefined : latest))}
        />
      )}
    </ToastPlace>
  );
  return { toast, showToast };
}

type PlaceProps = PropsWithChildren<{ bottom?: number; takesTouches: boolean }>;

/** Is there before the toasts: screen readers pass over a live region that appears together with its text. */
function ToastPlace({ bottom, takesTouches, children }: PlaceProps) {
  const inset = useBottomInset(16);
  const keyboard = useKeyboardInset();
  return (
    <View
      aria-live="polite"
      collapsable={false}
      style={[
        styles.place,
        takesTouches ? styles.touchable : styles.untouchable,
        { bottom: keyboard + (bottom ?? inset) },
      ]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  // A browser knows `box-none` only from a style sheet.
  touchable: { pointerEvents: 'box-none' },
  untouchable: { pointerEvents: 'none' },
});
