jest.mock('expo-constants', () => ({ __esModule: true, default: { appOwnership: 'expo' } }));
jest.mock('expo-notifications', () => {
  throw new Error('Expo Go lacks this module.');
});

test('the app loads in Expo Go, where importing the notification package throws', async () => {
  expect((await import('./notifications')).hasNotifications).toBe(false);
});
