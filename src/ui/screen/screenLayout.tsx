import type { ReactElement } from 'react';

import { ScreenFocus } from '@/platform/ScreenFocus';

import { ErrorBoundary } from './ErrorBoundary';
import { FailedScreen } from './FailedScreen';

type Props = { route: { name: string }; children: ReactElement };

/** Wraps every screen of a stack: handles its focus, and keeps its errors from the others. */
export function screenLayout({ route, children }: Props) {
  return (
    <ScreenFocus>
      <ErrorBoundary
        tag={`[screens] ${route.name} failed to render:`}
        fallback={(retry) => <FailedScreen onRetry={retry} />}
      >
        {children}
      </ErrorBoundary>
    </ScreenFocus>
  );
}
