/*
 * Lets an admin switch the performance diagnostics screen on or off for a member found by email.
 * Pressing the button runs submit, which checks the address and asks for confirmation, and only
 * then runs save, which calls the backend. The outcome appears in one of two status lines, and
 * both are emptied before a save starts.
 */
import { useState } from 'react';

import { useAction } from '@/core/writing/useAction';
import { Button } from '@/ui/controls/Button';
import { SwitchRow } from '@/ui/controls/SwitchRow';
import { TextField } from '@/ui/controls/TextField';
import { Card } from '@/ui/list/Card';
import { confirmAction } from '@/ui/sheet/confirmAction';
import { Text } from '@/ui/Text';

import { AdminFrame, StatusLine, useAdminAccess, useErrorLine } from './AdminFrame';
import { adminSetPerformanceDiagnosticsByEmail } from './setPerformanceDiagnostics';

export function AdminPerformanceDiagnosticsScreen() {
  const access = useAdminAccess();
  const [email, setEmail] = useState('');
  // The state that will be sent, not the member's current one, which this screen does not load.
  const [enabled, setEnabled] = useState(true);
  const error = useErrorLine();
  const [success, setSuccess] = useState('');
  const verb = enabled ? 'Enable' : 'Disable';

  // Kept apart from submit so that the button is busy during the request only, not while the
  // confirmation is open.
  const save = useAction(adminSetPerformanceDiagnosticsByEmail, {
    // Builds the text from the arguments of the call, not from the form state, which the admin may
    // have changed while the request ran.
    onSuccess(member, address, isOn) {
      const name = member?.username ? `@${member.username}` : 'that user';
      setSuccess(`${isOn ? 'Enabled' : 'Disabled'} for ${address} (${name}).`);
      // The address stays after enabling, so the same member can be switched off again without
      // retyping it.
      if (!isOn) setEmail('');
    },
    onError: error.showOr('Update failed.'),
  });

  const submit = useAction(async () => {
    // Spaces and capitals are removed once, and the same address is then checked, shown in the
    // dialog and sent.
    const address = email.trim().toLowerCase();
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address))
      return error.show('Enter a valid email address.');
    const confirmed = await confirmAction({
      title: `${verb} Performance Diagnostics?`,
      message: enabled
        ? `${address} will see Profile → Performance Diagnostics.`
        : `${address} will no longer see Performance Diagnostics.`,
      confirmLabel: verb,
      cancelLabel: 'Cancel',
    });
    if (!confirmed) return;
    // Old outcomes are removed only after the confirmation, so cancelling leaves them on the
    // screen.
    error.clear();
    setSuccess('');
    await save.run(address, enabled);
  });

  return (
    <AdminFrame title="Performance Diagnostics" access={access}>
      <Text color="gray">
        Remotely show the hidden diagnostics screen for a member who reports slowness. They can run
        the automated test and send you the report.
      </Text>
      <TextField
        label="Member email"
        placeholder="member@example.com"
        value={email}
        onChangeText={setEmail}
        keyboardType="email-address"
        autoComplete="email"
        autoCapitalize="none"
        autoCorrect={false}
      />
      <Card>
        <SwitchRow
          label="Enable diagnostics"
          caption={
            enabled
              ? 'User will see Profile → Performance Diagnostics'
              : 'User will not see diagnostics'
          }
          value={enabled}
          onChange={setEnabled}
        />
      </Card>
      <StatusLine text={error.text} color="danger" />
      <StatusLine text={success} color="success" />
      <Button
        label={enabled ? 'Enable for user' : 'Disable for user'}
        busy={save.isBusy}
        onPress={() => submit.run()}
      />
    </AdminFrame>
  );
}
