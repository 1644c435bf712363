import type { ScrollViewProps } from 'react-native';

/** Props of a scroll view in which a dragging finger closes the keyboard. */
export const closeKeyboardOnDrag: ScrollViewProps = { keyboardDismissMode: 'on-drag' };
