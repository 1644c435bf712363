import { Fragment, type ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

type Props = {
  count?: number;
  renderItem?: (index: number) => ReactNode;
  horizontal?: boolean;
  /** Space between the placeholders. */
  gap?: number;
  style?: StyleProp<ViewStyle>;
};

/** The same placeholder several times over, in a column or a row. */
export function SkeletonStack({
  count = 6,
  renderItem,
  horizontal = false,
  gap = 12,
  style,
}: Props) {
  return (
    <View style={[{ flexDirection: horizontal ? 'row' : 'column', gap }, style]}>
      {Array.from({ length: count }, (_, index) => (
        <Fragment key={index}>{renderItem?.(index)}</Fragment>
      ))}
    </View>
  );
}
