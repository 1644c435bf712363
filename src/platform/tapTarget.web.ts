/**
 * For text of a control that also contains a button. A phone's browser moves a tap to the innermost
 * control near it, unless the text has a handler itself; the click still reaches the control.
 */
export const tapTarget: object = { onClick: () => {} };
