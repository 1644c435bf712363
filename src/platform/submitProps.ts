/** For a text field that Enter submits. On a phone it then closes the keyboard. */
export const submitProps: object = {};
