import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { darkColors } from '@/ui/theme';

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
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={t(shown ? 'login.hidePassword' : 'login.showPassword')}
          hitSlop={12}
          onPress={() => setShown(!shown)}
        >
          <Ionicons
            name={shown ? 'eye-outline' : 'eye-off-outline'}
            size={20}
            color={darkColors.gray}
          />
        </PressableScale>
      }
      {...props}
    />
  );
}
