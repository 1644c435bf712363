import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useRef } from 'react';

import { focusScreen } from './keepFocus.web';
import './scrollKeys.web';

/** False when the focused element was removed or hidden with its screen. */
function isFocusVisible(): boolean {
  const focused = document.activeElement;
  if (!focused || focused === document.body) return false;
  return focused.getClientRects().length > 0 && !focused.closest('[aria-hidden=true]');
}

/**
 * Moves the focus to a screen when it opens, and back to the control that had it on return. A focus
 * that is still visible (a tab button, a sheet, an auto-focused field) stays where it is.
 */
export function ScreenFocus({ children }: { children: ReactNode }) {
  const isShown = useIsFocused();
  const screen = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (isShown && screen.current && !isFocusVisible()) focusScreen(screen.current);
  }, [isShown]);

  return (
    <div
      ref={screen}
      tabIndex={-1}
      data-screen
      style={{ display: 'flex', flex: 1, flexDirection: 'column', minHeight: 0 }}
    >
      {children}
    </div>
  );
}
