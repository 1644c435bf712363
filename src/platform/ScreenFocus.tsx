import type { ReactNode } from 'react';

/** Android moves the accessibility focus between native screens itself. */
export function ScreenFocus({ children }: { children: ReactNode }) {
  return children;
}
