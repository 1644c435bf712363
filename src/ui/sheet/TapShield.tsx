import { StyleSheet, View } from 'react-native';

/**
 * The last child of a closing modal. In the browser a modal that fades out lets taps through, so the
 * second half of a double tap on an option would press whatever lies below.
 */
export function TapShield() {
  return <View style={styles.shield} />;
}

const styles = StyleSheet.create({
  shield: { ...StyleSheet.absoluteFill, pointerEvents: 'auto' },
});
