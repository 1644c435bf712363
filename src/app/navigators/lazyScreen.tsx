import { type ComponentType, useEffect, useState } from 'react';

/**
 * A screen whose module is loaded when it first shows. Not `React.lazy`, which remembers a failed
 * download for good and holds a loaded screen back for 300 ms.
 */
export function lazyScreen<Name extends string, Props extends object = object>(
  load: () => Promise<Record<NoInfer<Name>, ComponentType<Props>>>,
  exportName: Name,
): ComponentType<Props> {
  const cache = new Map<Name, { Screen: ComponentType<Props> }>();

  return function LazyScreen(props: Props) {
    const [state, setState] = useState(() => cache.get(exportName) ?? ('loading' as const));
    useEffect(() => {
      if (state !== 'loading') return;
      load().then((module) => {
        const loaded = { Screen: module[exportName] };
        cache.set(exportName, loaded);
        setState(loaded);
      });
    }, [state]);

    if (state === 'loading') return null;
    return <state.Screen {...props} />;
  };
}
