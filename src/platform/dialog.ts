import { Alert } from 'react-native';

/** Android drops any further ones. */
const MAX_BUTTONS = 3;

export type DialogButton = {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
};

/**
 * Shows a message over everything else; without buttons there is an "OK". Returns at once. The back
 * button and a tap outside count as the button that cancels, if there is one.
 */
export function showDialog(title: string, message?: string, buttons?: DialogButton[]): void {
  const cancel = buttons?.find((button) => button.style === 'cancel');
  if (!buttons || !cancel) return Alert.alert(title, message, buttons);
  const choices = buttons.filter((button) => button !== cancel);
  // The last one stands where Android confirms, and the one before it where Android cancels.
  if (choices.length < MAX_BUTTONS) choices.splice(-1, 0, cancel);
  Alert.alert(title, message, choices, { cancelable: true, onDismiss: cancel.onPress });
}
