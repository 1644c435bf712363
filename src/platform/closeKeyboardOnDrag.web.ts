import { type GestureResponderEvent, Keyboard, type ScrollViewProps } from 'react-native';

const scrollerOf = (event: GestureResponderEvent) => event.currentTarget as unknown as HTMLElement;

/**
 * In a browser `keyboardDismissMode` closes the keyboard at every scroll event, also at those that bring a
 * field into view. So only scrolling with a finger on the screen counts.
 */
export const closeKeyboardOnDrag: ScrollViewProps = {
  onTouchStart: (event) => scrollerOf(event).addEventListener('scroll', Keyboard.dismiss),
  onTouchEnd: (event) => scrollerOf(event).removeEventListener('scroll', Keyboard.dismiss),
};
