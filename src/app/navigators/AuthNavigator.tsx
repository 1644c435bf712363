import { LoginScreen } from '@/auth/LoginScreen';
import { SignupScreen } from '@/auth/SignupScreen';

import { createStack } from './stack';

/** What shows while nobody is signed in. */
export const AuthNavigator = createStack([
  { name: 'Login', component: LoginScreen },
  { name: 'Signup', component: SignupScreen },
]);
