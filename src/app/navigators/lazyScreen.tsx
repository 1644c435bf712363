import { NavigationContext } from '@react-navigation/native';
import { type ComponentType, useContext, useEffect, useState } from 'react';

import { logWarning } from '@/core/log';
import { useTranslation } from '@/i18n/useTranslation';
import { FailedScreen } from '@/ui/screen/FailedScreen';

/**
 * A screen whose module is loaded when it first shows. Not `React.lazy`, which cannot retry a failed
 * download and holds a loaded screen back for 300 ms.
 */
export function lazyScreen<Name extends string, Props extends object = object>(
  load: () => Promise<Record<NoInfer<Name>, ComponentType<Props>>>,
  exportName: Name,
): ComponentType<Props> {
  type State = 'loading' | 'failed' | { Screen: ComponentType<Props> };
  let initial: State = 'loading';

  async function loadScreen(): Promise<State> {
    try {
      initial = { Screen: (await load())[exportName] };
      return initial;
    } catch (error) {
      logWarning('[screens] load failed:', exportName, error);
      return 'failed';
    }
  }

  return function LazyScreen(props: Props) {
    const [state, setState] = useState(initial);
    useEffect(() => {
      if (state === 'loading') void loadScreen().then(setState);
    }, [state]);

    if (state === 'loading') return null;
    if (state === 'failed') return <LoadFailed onRetry={() => setState('loading')} />;
    return <state.Screen {...props} />;
  };
}

function LoadFailed({ onRetry }: { onRetry: () => void }) {
  const { t } = useTranslation();
  // Undefined outside a navigator, as for a sheet.
  const navigation = useContext(NavigationContext);
  // The connection may be back when the member returns to the tab.
  useEffect(() => navigation?.addListener('focus', onRetry), [navigation, onRetry]);
  return (
    <FailedScreen
      icon="cloud-offline-outline"
      message={t('common.screenLoadFailed')}
      onRetry={onRetry}
    />
  );
}
