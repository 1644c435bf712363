import { NavigationContext } from '@react-navigation/native';
import { type ReactNode, useContext } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';

import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { useLineLimit } from '@/ui/largeText';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

const BACK_SIZE = 36;

type Props = {
  /** Without one the row holds only its buttons. */
  title?: string;
  subtitle?: string | null;
  /** The header of a tab's first screen: a large title and no back button. */
  large?: boolean;
  centered?: boolean;
  /** A cross in place of the back arrow, for a screen that is a dialog. */
  closes?: boolean;
  /** Replaces going back one screen. */
  onBack?: () => void;
  backLabel?: string;
  backDisabled?: boolean;
  style?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  /** Buttons at the end of the row. */
  children?: ReactNode;
};

/** A screen's first row: back button, title and actions. */
export function ScreenHeader(props: Props) {
  const { title, subtitle, large, centered, closes, onBack, style, titleStyle, children } = props;
  const { t } = useTranslation();
  const navigation = useContext(NavigationContext);
  const align = centered ? 'center' : 'start';
  const lineLimit = useLineLimit();
  return (
    <View style={[styles.row, style]}>
      {!large && (
        <IconButton
          icon={closes ? 'close' : CHEVRON_BACK}
          label={props.backLabel ?? t(closes ? 'common.close' : 'common.back')}
          size={BACK_SIZE}
          iconSize={22}
          background="card"
          haptic
          disabled={props.backDisabled}
          onPress={onBack ?? (() => navigation?.goBack())}
          style={styles.back}
        />
      )}
      <View style={styles.texts}>
        {title !== undefined && (
          <Text
            variant="title"
            heading={1}
            size={large ? 26 : 18}
            align={align}
            numberOfLines={lineLimit}
            style={titleStyle}
          >
            {title}
          </Text>
        )}
        {!!subtitle && (
          <Text variant="caption" color="gray" align={align} numberOfLines={2}>
            {subtitle}
          </Text>
        )}
      </View>
      {children ?? (centered && <View style={styles.counterweight} />)}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing.sm,
  },
  back: { marginEnd: spacing.xs },
  texts: { flex: 1 },
  counterweight: { width: BACK_SIZE + spacing.xs },
});
