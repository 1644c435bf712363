import { ROOT_STACK } from '@/core/routes';

import { MainTabs } from './MainTabs';
import { createStack } from './stack';

/** Shown once a member is signed in and has finished onboarding. */
export const RootNavigator = createStack(ROOT_STACK, MainTabs);
