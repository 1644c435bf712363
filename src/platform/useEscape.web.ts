import { useEffect, useEffectEvent } from 'react';

/** The Escape handlers, the most recently opened last. */
const open: (() => void)[] = [];

function closeLast(event: KeyboardEvent): void {
  if (event.key !== 'Escape' || event.defaultPrevented) return;
  const close = open.at(-1);
  if (!close) return;
  event.preventDefault();
  close();
}

/** Text fields stop their key events, so those in a sheet are caught on the way down. */
function closeFromField(event: KeyboardEvent): void {
  // The Escape that stands for the browser's back button is sent to the document.
  if (!(event.target instanceof Element)) return;
  if (event.target.matches('[aria-modal] :is(input, textarea)')) closeLast(event);
}

/** Calls the function when Escape is pressed and nothing that was opened later takes the key. */
export function useEscape(onEscape: () => void, enabled = true): void {
  // A re-render passes a new function, but must not change the order.
  const close = useEffectEvent(() => onEscape());
  useEffect(() => {
    if (!enabled) return;
    const entry = () => close();
    if (open.length === 0) {
      document.addEventListener('keydown', closeLast);
      document.addEventListener('keydown', closeFromField, true);
    }
    open.push(entry);
    return () => {
      open.splice(open.lastIndexOf(entry), 1);
      if (open.length > 0) return;
      document.removeEventListener('keydown', closeLast);
      document.removeEventListener('keydown', closeFromField, true);
    };
  }, [enabled]);
}
