/*
 * Draws one labelled text input as a card whose border changes colour with focus. Focus and blur
 * events move one shared number between 0 and 1, and an animated style turns that number into the
 * border colour without rendering the component again. The caller owns the text; props not used
 * for the card go straight to the inner TextField. A line under the card shows either the status
 * or the hint.
 */
import { StyleSheet, View } from 'react-native';
import Animated, {
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { LeftToRight } from '@/platform/LeftToRight';
import { TextField, type TextFieldProps } from '@/ui/controls/TextField';
import { DURATION } from '@/ui/motion/motion';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { editCard } from './editCard';

/**
 * Maps each tone to a Text colour name. StatusTone is derived from these keys, so a new tone is
 * added here and nowhere else.
 */
const TONES = { ok: 'success', error: 'danger', muted: 'gray' } as const;

export type StatusTone = keyof typeof TONES;

/**
 * The inherited `counter` is left out so that it can be declared here as the number of characters
 * used.
 */
type Props = Omit<TextFieldProps, 'counter'> & {
  label: string;
  /** Shown as "7/20" together with `maxLength`. */
  counter?: number;
  /** Stands before the text, which then reads left to right in every language. */
  prefix?: string;
  hint?: string;
  /** Takes the place of the hint. */
  statusText?: string | null;
  statusTone?: StatusTone;
};

/** A text field in a card that also holds its label and counter. */
export function EditProfileField(props: Props) {
  // What remains in `input` is spread last on the TextField, so a caller can replace the defaults,
  // as with `autoCapitalize="words"`. For the same reason a caller's own `onFocus` or `onBlur`
  // would replace the handlers that animate the border.
  const { label, counter, prefix, hint, statusText, statusTone = 'muted', ...input } = props;
  const { border, primary } = useTheme().colors;
  const styles = useStyles(getStyles);
  const focus = useSharedValue(0);
  const outline = useAnimatedStyle(() => ({
    borderColor: interpolateColor(focus.get(), [0, 1], [border, primary]),
  }));
  // Timing starts from the present value, so a blur halfway through the focus animation turns back
  // from there without a jump.
  const animateFocus = (to: number) => focus.set(withTiming(to, { duration: DURATION.fast }));

  const field = (
    <TextField
      accessibilityLabel={label}
      autoCapitalize="none"
      autoCorrect={false}
      onFocus={() => animateFocus(1)}
      onBlur={() => animateFocus(0)}
      style={!!prefix && styles.besidePrefix}
      boxStyle={styles.box}
      inputStyle={[styles.input, input.multiline && styles.multiline, !!prefix && styles.latin]}
      {...input}
    />
  );

  // The counter is compared with undefined because 0 is a value to show: an empty field with a
  // limit of 20 reads "0/20". With no status text, `statusTone` has no effect and the hint stays
  // gray.
  return (
    <View>
      <Animated.View style={[styles.card, outline]}>
        <View style={styles.labels}>
          <Text variant="caption" color="gray">
            {label}
          </Text>
          {counter !== undefined && input.maxLength !== undefined && (
            <Text variant="caption" weight="500" color="gray" latin>
              {`${counter}/${input.maxLength}`}
            </Text>
          )}
        </View>
        {prefix ? (
          <LeftToRight style={styles.prefixed}>
            <Text size={16} weight="600" color="gray">
              {prefix}
            </Text>
            {field}
          </LeftToRight>
        ) : (
          field
        )}
      </Animated.View>
      {!!(statusText || hint) && (
        <Text
          variant="caption"
          weight={statusText ? '600' : '500'}
          color={statusText ? TONES[statusTone] : 'gray'}
          aria-live="polite"
          style={styles.note}
        >
          {statusText || hint}
        </Text>
      )}
    </View>
  );
}

/**
 * The card supplies border, background and side padding, so `box` and `input` remove the field's
 * own; otherwise there would be a frame within the frame and the text would not line up with the
 * label.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { ...editCard(colors), paddingHorizontal: spacing.lg, paddingTop: spacing.md },
    labels: { flexDirection: 'row', justifyContent: 'space-between' },
    prefixed: { flexDirection: 'row', alignItems: 'center', gap: 2 },
    besidePrefix: { flex: 1 },
    box: { minHeight: 44, paddingHorizontal: 0, borderWidth: 0, backgroundColor: 'transparent' },
    input: { paddingHorizontal: 0, fontSize: 16, fontWeight: '600' },
    multiline: { minHeight: 88, paddingVertical: spacing.sm, fontWeight: '500', lineHeight: 22 },
    latin: { textAlign: 'left' },
    note: { marginTop: 6, paddingHorizontal: spacing.lg },
  });
