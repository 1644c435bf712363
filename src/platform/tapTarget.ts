/** For text of a control that also contains a button; the phone leaves each tap where it lands. */
export const tapTarget: object = {};
