import { PlainScreen } from '@/app/plainScreens/PlainScreen';

import { contentDetailRoutes } from './contentDetailRoutes';
import { lazyScreen } from './lazyScreen';
import { MainTabs } from './MainTabs';
import { createStack, slide } from './stack';

const QuickFeedbackScreen = lazyScreen(async () => {
  const { QuickFeedbackScreen: Screen } =
    await import('@/tracking/quickFeedback/QuickFeedbackScreen');
  return Screen;
});

/** What shows once a member is signed in and the first run is done. */
export const RootNavigator = createStack([
  { name: 'Main', component: MainTabs },
  { name: 'NotificationCenter', component: PlainScreen, options: slide },
  { name: 'PublicProfile', component: PlainScreen, options: slide },
  { name: 'UserFollowList', component: PlainScreen, options: slide },
  ...contentDetailRoutes,
  {
    name: 'QuickFeedback',
    component: QuickFeedbackScreen,
    options: {
      presentation: 'transparentModal',
      animation: 'fade',
      contentStyle: { backgroundColor: 'transparent' },
    },
  },
]);
