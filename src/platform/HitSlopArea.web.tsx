import { type Insets, View } from 'react-native';

type Props = { hitSlop: number | Insets };

/** Browsers have no hit slop: this invisible first child of a pressable extends beyond it instead. */
export function HitSlopArea({ hitSlop }: Props) {
  const slop =
    typeof hitSlop === 'number'
      ? { top: hitSlop, bottom: hitSlop, left: hitSlop, right: hitSlop }
      : hitSlop;
  return (
    <View
      style={{
        position: 'absolute',
        top: -(slop.top ?? 0),
        bottom: -(slop.bottom ?? 0),
        left: -(slop.left ?? 0),
        right: -(slop.right ?? 0),
      }}
    />
  );
}
