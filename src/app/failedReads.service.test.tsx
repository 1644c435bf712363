import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render, screen } from '@testing-library/react-native';

import { RecapScreen } from '@/gamification/recap/RecapScreen';
import { GoalShowPickerModal } from '@/goals/wizard/GoalShowPickerModal';
import { NotificationCenterScreen } from '@/notifications/centre/NotificationCenterScreen';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';

const Stack = createNativeStackNavigator();

const GoalPicker = () => (
  <GoalShowPickerModal
    visible
    mode="add"
    mediaType="tv"
    initialTab="select"
    excludeIds={[]}
    onPick={() => {}}
    onClose={() => {}}
  />
);

afterEach(() => jest.restoreAllMocks());

test.each([
  ['an empty inbox', 'GET', '/notifications', NotificationCenterScreen],
  ['a locked recap', 'POST', '/list_my_recaps', RecapScreen],
  ['an empty library in the goal picker', 'GET', '/watchlist', GoalPicker],
])('a failed read does not pass for %s', async (_, method, path, Screen) => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  // A list renders its rows by a timer, which React reports.
  jest.spyOn(console, 'error').mockImplementation(() => {});
  await signInApp();
  interceptRequests(method, path, badRequest);
  render(
    <ThemeProvider>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="Screen" component={Screen} />
        </Stack.Navigator>
      </NavigationContainer>
    </ThemeProvider>,
  );
  await screen.findByText('refused');
});
