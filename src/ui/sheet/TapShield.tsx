import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { DOUBLE_TAP_MS } from '@/platform/doubleTapTime';

/**
 * The last child of a closing modal. In the browser a modal that fades out lets taps through, so the
 * second half of a double tap on an option would press whatever lies below.
 */
export function TapShield() {
  return <View style={styles.shield} />;
}

/** The last child of a view whose buttons appear under the finger that opened it. */
export function OpeningShield() {
  const [isUp, setUp] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setUp(false), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, []);
  return isUp && <TapShield />;
}

const styles = StyleSheet.create({
  shield: { ...StyleSheet.absoluteFill, pointerEvents: 'auto' },
});
