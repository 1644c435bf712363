import { StyleSheet, View } from 'react-native';

/** Keeps taps away from what lies below, but neither scrolling nor the keyboard nor a screen reader. */
export const TapCover = () => (
  // Android would leave out a view that draws nothing, and the taps would pass.
  <View collapsable={false} style={StyleSheet.absoluteFill} />
);
