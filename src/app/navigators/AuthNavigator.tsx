import { AUTH_STACK } from '@/core/routes';

import { createStack } from './stack';

/** Shown while nobody is signed in. */
export const AuthNavigator = createStack(AUTH_STACK);
