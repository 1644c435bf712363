import { useState } from 'react';

import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';

import { AuthInput, type AuthInputProps } from './AuthInput';

/** A password field that can show what was typed. */
export function PasswordInput(props: AuthInputProps) {
  const { t } = useTranslation();
  const [shown, setShown] = useState(false);
  return (
    <AuthInput
      icon="lock-closed-outline"
      autoCapitalize="none"
      autoCorrect={false}
      secureTextEntry={!shown}
      rightSlot={
        <IconButton
          icon={shown ? 'eye-outline' : 'eye-off-outline'}
          label={t(shown ? 'login.hidePassword' : 'login.showPassword')}
          size={20}
          color="gray"
          onPress={() => setShown(!shown)}
        />
      }
      {...props}
    />
  );
}
