/* global jest */
Object.assign(globalThis, globalThis.nodeFetchApi);
// The backend client needs WebSocket, which Node 20 lacks.
globalThis.WebSocket = require('ws');

jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
);
jest.mock('react-native-worklets', () => require('react-native-worklets/lib/module/mock'));
// Only an engine without Web Crypto needs it, and Node has that.
jest.mock('expo-crypto', () => ({}));
// Jest passes for Expo Go, where importing the real one warns.
jest.mock('expo-notifications', () => ({ setBadgeCountAsync: async () => true }));
jest.mock('expo-constants', () => ({
  __esModule: true,
  default: { expoConfig: require('../app.config').default },
}));
jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);
// The real one re-renders once its font has loaded.
jest.mock('@expo/vector-icons/Ionicons', () => 'Ionicons');
