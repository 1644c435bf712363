import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render, screen } from '@testing-library/react-native';

import { RecapScreen } from '@/gamification/recap/RecapScreen';
import { GoalShowPickerModal } from '@/goals/wizard/GoalShowPickerModal';
import { NotificationCenterScreen } from '@/notifications/centre/NotificationCenterScreen';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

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
  expectWarning('failed: refused');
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
