import type { ReactNode } from 'react';

/** The phone turns the layout by itself. */
export function LayoutDirectionRoot({ children }: { children: ReactNode }) {
  return children;
}
