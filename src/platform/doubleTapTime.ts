/** The second half of a double tap arrives within this time. */
export const DOUBLE_TAP_MS = 400;
