/*
 * Draws a rating from 1 to 10 as a row of stars and reports taps, leaving the value itself to the
 * parent. To a screen reader it is a radio group in which only the star equal to the rating is
 * checked, although the lower ones are filled as well.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';

import { lightImpact } from '@/platform/haptics';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { useTheme } from '@/ui/ThemeProvider';

/**
 * Each entry is the rating that its star stands for, so the list starts at 1.
 */
const STARS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];

type Props = {
  rating: number | null;
  onChange: (rating: number | null) => void;
  /**
   * The icon's size, from which the hit slop fills the height up to 44: a size of 28 gets 8 above
   * and 8 below. A size over 44 would make the slop negative.
   */
  size: number;
  groupLabel?: string;
  starLabel: (star: number) => string;
  /** Whether the stars stay as they are under the finger. */
  still?: boolean;
};

/** Ten stars over the width; a tap on the chosen one takes the rating back. */
export function RatingStars(props: Props) {
  const { rating, onChange, size, groupLabel, starLabel, still = false } = props;
  const { colors } = useTheme();
  return (
    <View style={styles.row} accessibilityRole="radiogroup" accessibilityLabel={groupLabel}>
      {STARS.map((star) => {
        // A rating of 7 fills stars 1 to 7; null fills none.
        const isFilled = rating !== null && star <= rating;
        return (
          <PressableScale
            key={star}
            scaleTo={still ? 1 : SCALE.pressIcon}
            dim={!still}
            hitSlop={{ top: (44 - size) / 2, bottom: (44 - size) / 2, left: 2, right: 2 }}
            accessibilityRole="radio"
            accessibilityLabel={starLabel(star)}
            accessibilityState={{ checked: star === rating }}
            onPress={() => {
              lightImpact();
              // With a rating of 7, a tap on star 7 sends null and a tap on star 5 sends 5.
              onChange(star === rating ? null : star);
            }}
          >
            <Ionicons
              name={isFilled ? 'star' : 'star-outline'}
              size={size}
              color={isFilled ? colors.primary : colors.gray}
            />
          </PressableScale>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexGrow: 1, justifyContent: 'space-between' },
});
