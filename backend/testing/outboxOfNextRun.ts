import AsyncStorage from '@react-native-async-storage/async-storage';

/** The outbox as the next start of the app runs it on this device, or another tab of the browser. */
export function outboxOfNextRun() {
  jest.resetModules();
  jest.doMock('@react-native-async-storage/async-storage', () => AsyncStorage);
  return import('@/tracking/watchLog/pendingWatches');
}
