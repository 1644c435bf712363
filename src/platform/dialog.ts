import { Alert } from 'react-native';

/** Android drops any further ones. */
const MAX_BUTTONS = 3;

export type DialogButton = {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
};

/** Shows a message over everything else; without buttons there is an "OK". Returns at once. */
export function showDialog(title: string, message?: string, buttons?: DialogButton[]): void {
  if (!buttons || buttons.length <= MAX_BUTTONS) return Alert.alert(title, message, buttons);
  // No room for the cancel button: the back button and a tap outside take its place.
  const cancel = buttons.find((button) => button.style === 'cancel');
  const actions = buttons.filter((button) => button !== cancel);
  Alert.alert(title, message, actions, { cancelable: true, onDismiss: cancel?.onPress });
}
