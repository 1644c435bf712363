import { useRef } from 'react';
import type { TextInput } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';

import { AuthInput } from './AuthInput';
import { PasswordInput } from './PasswordInput';

type Props = {
  email: string;
  onChangeEmail: (email: string) => void;
  password: string;
  onChangePassword: (password: string) => void;
  passwordPlaceholder: string;
  newPassword?: boolean;
  onSubmit: () => void;
};

/** The e-mail and password fields of both sign-in screens. */
export function CredentialFields(props: Props) {
  const { t } = useTranslation();
  const passwordField = useRef<TextInput>(null);
  return (
    <>
      <AuthInput
        label={t('login.emailLabel')}
        labelIcon="mail-outline"
        icon="mail-outline"
        placeholder={t('login.emailPlaceholder')}
        value={props.email}
        onChangeText={props.onChangeEmail}
        autoCapitalize="none"
        autoCorrect={false}
        keyboardType="email-address"
        autoComplete="email"
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => (props.password ? props.onSubmit() : passwordField.current?.focus())}
      />
      <PasswordInput
        ref={passwordField}
        label={t('login.passwordLabel')}
        labelIcon="lock-closed-outline"
        placeholder={props.passwordPlaceholder}
        value={props.password}
        onChangeText={props.onChangePassword}
        autoComplete={props.newPassword ? 'new-password' : 'current-password'}
        onSubmitEditing={props.onSubmit}
      />
    </>
  );
}
