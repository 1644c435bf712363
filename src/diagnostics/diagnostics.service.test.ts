import { renderHook } from '@testing-library/react-native';

import { adminSetPerformanceDiagnosticsByEmail } from '@/admin/setPerformanceDiagnostics';
import {
  getPerformanceDiagnosticsCache,
  getPerformanceDiagnosticsEnabled,
  setPerformanceDiagnosticsCache,
  subscribePerformanceDiagnostics,
} from '@/core/account/diagnosticsFlag';
import { supabase } from '@/core/backend/supabase';
import {
  notifyExploreDiagnosticsSearchComplete,
  runExploreDiagnosticsSearch,
  useExploreDiagnosticsBridge,
} from '@/explore/search/diagnosticsBridge';
import { demoPassword } from '@backend/demo/accounts/password';
import { newMember, PASSWORD } from '@backend/testing/client';

test('only an admin switches the flag; listeners hear the first read and each change', async () => {
  const heard: (boolean | undefined)[] = [];
  const unsubscribe = subscribePerformanceDiagnostics((flag) => heard.push(flag));
  const { email } = await newMember(supabase);
  await expect(adminSetPerformanceDiagnosticsByEmail(email, true)).rejects.toThrow(
    'Admin access required.',
  );
  await getPerformanceDiagnosticsEnabled();
  await getPerformanceDiagnosticsEnabled();

  await supabase.auth.signInWithPassword({ email: 'admin@vondrel.test', password: demoPassword() });
  await expect(adminSetPerformanceDiagnosticsByEmail('no@one.test', true)).rejects.toThrow(
    'No member',
  );
  await adminSetPerformanceDiagnosticsByEmail(email, true);

  await supabase.auth.signInWithPassword({ email, password: PASSWORD });
  await getPerformanceDiagnosticsEnabled();
  unsubscribe();
  expect(heard).toEqual([false, undefined, true]);

  await newMember(supabase);
  expect(getPerformanceDiagnosticsCache()).toBe(false);
});

test('a search runs through the mounted Explore screen', async () => {
  setPerformanceDiagnosticsCache(true);
  const search = (query: string) =>
    notifyExploreDiagnosticsSearchComplete(
      query ? { query, durationMs: 5, tab: 'all' } : { error: true, message: '' },
    );
  const { unmount } = renderHook(() => useExploreDiagnosticsBridge(search));
  expect(await runExploreDiagnosticsSearch('tide')).toMatchObject({ query: 'tide' });
  await expect(runExploreDiagnosticsSearch('')).rejects.toThrow('Search failed.');
  unmount();
  await expect(runExploreDiagnosticsSearch('tide')).rejects.toThrow('not ready');
});
