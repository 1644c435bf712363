export const signup = {
  title: 'Create your account',
  passwordPlaceholder: 'At least 6 characters',
  createAccount: 'Create Account',
  continue: 'Continue',
  creating: 'Creating…',
  consentBefore:
    'By creating an account, you agree that Vondrel stores your account, watch activity and social activity to sync your account and power its social features. See our ',
  consentAgreeBefore:
    'I agree that Vondrel stores my account, watch activity and social activity to sync my account and power its social features. See our ',
  privacyPolicy: 'Privacy Policy',
  consentAfter: '.',
  hasAccount: 'Already have an account?',
  signIn: 'Sign in',
  logIn: 'Log In',
  errors: {
    title: 'Error',
    consentTitle: 'Please accept first',
    consentBody:
      'Tick the box to agree to how Vondrel stores your account and activity before creating an account.',
    consentTick: 'Please tick the box to agree before continuing.',
    missingCredentials: 'Enter your email and password.',
    passwordTooShort: 'Password must be at least 6 characters.',
    signupFailed: 'Signup failed',
    alreadyRegistered: 'User already registered',
    signedUpTitle: 'Signed up',
    checkInbox: 'If email confirmation is enabled, check your inbox for a link.',
  },
};
