import { StyleSheet, View } from 'react-native';

import { lightImpact } from '@/platform/haptics';
import { MIN_TOUCH_SIZE } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { SCALE } from '@/ui/motion/motion';

const STARS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];

type Props = {
  rating: number | null;
  onChange: (rating: number | null) => void;
  size: number;
  groupLabel?: string;
  starLabel: (star: number) => string;
  /** Turns the press animation off. */
  still?: boolean;
};

/** Ten stars over the width; a tap on the chosen one clears the rating. */
export function RatingStars(props: Props) {
  const { rating, onChange, size, groupLabel, starLabel, still = false } = props;
  return (
    <View
      style={[styles.row, { marginVertical: (size - MIN_TOUCH_SIZE) / 2 }]}
      accessibilityRole="radiogroup"
      accessibilityLabel={groupLabel}
    >
      {STARS.map((star) => {
        const isFilled = rating !== null && star <= rating;
        return (
          <PressableScale
            key={star}
            scaleTo={still ? 1 : SCALE.pressIcon}
            dim={!still}
            hitSlop={0}
            outerStyle={styles.share}
            style={styles.star}
            accessibilityRole="radio"
            accessibilityLabel={starLabel(star)}
            accessibilityState={{ checked: star === rating }}
            onPress={() => {
              lightImpact();
              onChange(star === rating ? null : star);
            }}
          >
            <Icon
              name={isFilled ? 'star' : 'star-outline'}
              size={size}
              color={isFilled ? 'primary' : 'gray'}
            />
          </PressableScale>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  // Ten stars don't fit at full touch width, so they share the row without gaps.
  row: { flexDirection: 'row', flexGrow: 1, flexShrink: 1, marginHorizontal: -4 },
  share: { flex: 1 },
  star: { height: MIN_TOUCH_SIZE, alignItems: 'center', justifyContent: 'center' },
});
