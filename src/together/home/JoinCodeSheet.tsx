import { useState } from 'react';
import { View, StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { normalizeInviteCode } from '@/together/invites/inviteCode';
import { layout } from '@/together/layout';
import { Button } from '@/ui/controls/Button';
import { TextField } from '@/ui/controls/TextField';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';

type Props = { visible: boolean; onClose: () => void; onJoin: (code: string) => void };

/** Asks for an invite code. What was typed stays until it is submitted. */
export function JoinCodeSheet({ visible, onClose, onJoin }: Props) {
  const { t } = useTranslation();
  const [text, setText] = useState('');
  const code = normalizeInviteCode(text);
  const title = t('together.invite.sheetTitle');

  function submit() {
    if (!code) return;
    setText('');
    onClose();
    onJoin(code);
  }

  return (
    <BottomSheet visible={visible} label={title} onClose={onClose}>
      <SheetHeader title={title} onClose={onClose} />
      <View style={layout.sheetBody}>
        <Text color="gray">{t('together.invite.sheetHint')}</Text>
        <TextField
          autoFocus
          autoCapitalize="characters"
          autoCorrect={false}
          accessibilityLabel={t('together.join.inviteCode')}
          placeholder={t('together.invite.placeholder')}
          value={text}
          onChangeText={setText}
          onSubmitEditing={submit}
          inputStyle={styles.code}
        />
        <Button label={t('together.invite.joinGroup')} disabled={!code} onPress={submit} />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  code: { textAlign: 'center', letterSpacing: 4, fontSize: 18, fontWeight: '700' },
});
