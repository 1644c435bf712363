import { Alert } from 'react-native';

import { directionMark } from './directionMark';
import { DOUBLE_TAP_MS } from './doubleTapTime';

/** Android drops any further ones. */
const MAX_BUTTONS = 3;

export type DialogButton = {
  text: string;
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
};

let latestCall = 0;

/**
 * Shows a message over everything else; without buttons there is an "OK". Returns at once. The back
 * button and a tap outside count as the button that cancels, if there is one.
 */
export function showDialog(title: string, message?: string, buttons?: DialogButton[]): void {
  const call = ++latestCall;
  title = directionMark(title) + title;
  message &&= directionMark(message) + message;
  const cancel = buttons?.find((button) => button.style === 'cancel');
  if (!buttons || !cancel) return Alert.alert(title, message, buttons);
  const choices = buttons.filter((button) => button !== cancel);
  // The last one stands where Android confirms, and the one before it where Android cancels.
  if (choices.length < MAX_BUTTONS) choices.splice(-1, 0, cancel);

  // Unlike the time of day, it is never set back.
  const openedAt = performance.now();
  const answer = (onPress: DialogButton['onPress']) => () => {
    // The second half of a double tap on what opened it answers nothing. A later dialog replaces it for good.
    const isDoubleTap = performance.now() - openedAt < DOUBLE_TAP_MS && call === latestCall;
    if (isDoubleTap) open();
    else onPress?.();
  };
  const answers = choices.map((choice) => ({ ...choice, onPress: answer(choice.onPress) }));
  const options = { cancelable: true, onDismiss: answer(cancel.onPress) };
  const open = () => Alert.alert(title, message, answers, options);
  open();
}
