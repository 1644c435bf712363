import type { Insets } from 'react-native';

type Props = { hitSlop: number | Insets };

/** Renders nothing: the system widens the touch area of a control by its `hitSlop`. */
export function HitSlopArea(_props: Props) {
  return null;
}
