import { type ComponentProps, useState } from 'react';

import { FeedbackToast } from './FeedbackToast';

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
  const toast = shown ? (
    <FeedbackToast
      {...shown}
      restartKey={shown}
      // Another message may have arrived while this one faded out.
      onHide={() => setShown((latest) => (latest === shown ? undefined : latest))}
    />
  ) : null;
  return { toast, showToast };
}
