import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ComponentType } from 'react';

import { AllCommentsSection } from '@/episodes/comments/AllCommentsSection';
import { ActivityScreen } from '@/gamification/activity/ActivityScreen';
import { BadgesScreen } from '@/gamification/badges/BadgesScreen';
import { RecapScreen } from '@/gamification/recap/RecapScreen';
import { GoalShowPickerModal } from '@/goals/wizard/GoalShowPickerModal';
import { translate } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/textKeys';
import { NowAvailableScreen } from '@/movies/NowAvailableScreen';
import { UpcomingScreen } from '@/movies/UpcomingScreen';
import { NotificationCenterScreen } from '@/notifications/centre/NotificationCenterScreen';
import { MyFeedbackScreen } from '@/profile/feedback/FeedbackListScreens';
import { FavoriteTitlesScreen } from '@/profile/myLists/FavoriteTitlesScreen';
import { FollowedEntitiesScreen } from '@/profile/myLists/FollowedEntitiesScreen';
import { MyCommentsScreen, MyVotesScreen } from '@/profile/myLists/OpinionScreens';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning, ignoreWarnings } from '@backend/testing/warnings';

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

const TitleComments = () => <AllCommentsSection tmdbId={7} mediaType="tv" />;

// A list renders its rows by a timer.
ignoreWarnings('not wrapped in act', 'The library could not be read.');
afterEach(() => jest.restoreAllMocks());

function open(Component: ComponentType) {
  render(
    <ThemeProvider>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="Screen" component={Component} />
        </Stack.Navigator>
      </NavigationContainer>
    </ThemeProvider>,
  );
}

test.each<[string, string, string, ComponentType, TextKey?]>([
  ['an empty inbox', 'GET', '/notifications', NotificationCenterScreen],
  ['no badges', 'POST', '/get_my_badge_metrics', BadgesScreen],
  ['a locked recap', 'POST', '/list_my_recaps', RecapScreen],
  ['an empty library in the goal picker', 'GET', '/watchlist', GoalPicker],
  ['no favourites', 'GET', '/watchlist', FavoriteTitlesScreen],
  ['no comments', 'GET', '/comments', MyCommentsScreen],
  ['no votes', 'GET', '/reviews', MyVotesScreen],
  ['nobody followed', 'GET', '/followed_entities', FollowedEntitiesScreen],
  ['no feedback', 'GET', '/user_feedback', MyFeedbackScreen],
  ['no comments on a title', 'GET', '/comments', TitleComments],
  ['nothing new to watch', 'GET', '/watchlist', NowAvailableScreen],
  ['no coming episodes', 'GET', '/watchlist', UpcomingScreen, 'watchlist.loadError'],
])(
  'a failed read does not pass for %s',
  async (_, method, path, Screen, text = 'common.requestFailed') => {
    expectWarning('failed: refused');
    await signInApp();
    interceptRequests(method, path, badRequest);
    open(Screen);
    await screen.findByText(translate(text));
  },
);

test('series do not pass for films when the history of these cannot be read', async () => {
  expectWarning('[activityFeed]');
  await addToLibrary(await signInApp(), { title: 'Kettle' });
  open(ActivityScreen);
  await screen.findByText('Kettle');
  interceptRequests('GET', '/rest/v1/', badRequest);
  fireEvent.press(screen.getAllByRole('tab')[2]!);
  await screen.findByText(translate('common.requestFailed'));
  expect(screen.queryByText('Kettle')).toBeNull();
});
