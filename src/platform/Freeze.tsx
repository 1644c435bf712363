import { Suspense, use, type ReactNode } from 'react';

interface Props {
  freeze: boolean;
  children: ReactNode;
}

const never = new Promise<never>(() => {});

function Frozen({ freeze, children }: Props) {
  if (freeze) use(never);
  return children;
}

/**
 * Takes the place of the package `react-freeze`, through which the navigators freeze covered screens.
 * That one throws its promise, and React 19 then renders two screens that freeze shortly after each
 * other in turns, without end.
 */
export const Freeze = (props: Props) => (
  <Suspense fallback={null}>
    <Frozen {...props} />
  </Suspense>
);
