import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { supabase } from '@/core/backend/supabase';
import { ensureI18nSync } from '@/i18n/i18n';

import { LoginScreen } from './LoginScreen';
import { SignupScreen } from './SignupScreen';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({}),
}));

test('the blank that a keyboard adds after the address reaches neither sign-up nor sign-in', async () => {
  await ensureI18nSync().changeLanguage('en');
  const email = `blank-${Date.now()}@vondrel.test`;

  async function submit(form: ReactElement, button: string) {
    render(form);
    fireEvent.changeText(screen.getByLabelText('Email Address'), `${email} `);
    fireEvent.changeText(screen.getByLabelText('Password'), 'a-good-password');
    const consent = screen.queryByRole('checkbox');
    if (consent) fireEvent.press(consent);
    fireEvent.press(screen.getByRole('button', { name: button }));
    await waitFor(async () =>
      expect((await supabase.auth.getSession()).data.session?.user.email).toBe(email),
    );
    await act(() => supabase.auth.signOut());
    screen.unmount();
  }

  await submit(<SignupScreen />, 'Create Account');
  await submit(<LoginScreen />, 'Continue');
});
