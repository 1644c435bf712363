import type { TextStyle } from 'react-native';

/** For a Latin name inside right-to-left text; the phone clips every text at its end. */
export const clippedWord: TextStyle = {};
