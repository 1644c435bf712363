import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { SeasonProgress } from '@/tracking/upNext';
import { QuickCheckButton } from '@/ui/controls/QuickCheckButton';
import { Icon } from '@/ui/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  /** Over the poster of a card, or in a row. */
  variant: 'card' | 'row';
  status: SeasonProgress['status'];
  /** A press clears the season instead of ticking it. */
  clears: boolean;
  busy: boolean;
  disabled?: boolean;
  /** No episode may be ticked yet: a clock takes the button's place. */
  upcoming: boolean;
  /** The season's name, for screen readers. */
  title: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** The watch state of a season; pressing it ticks or unticks the whole season. */
export function SeasonStatusButton(props: Props) {
  const { variant, status, clears, busy, disabled, upcoming, title, onPress, style } = props;
  const { t } = useTranslation();
  const { colors } = useTheme();
  const isCard = variant === 'card';
  const size = isCard ? 24 : 22;
  const ring = {
    borderWidth: 1.5,
    backgroundColor: isCard ? 'rgba(0,0,0,0.35)' : 'transparent',
  };

  if (upcoming) {
    const borderColor = isCard ? 'rgba(255,255,255,0.45)' : colors.border;
    return (
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={t('showDetail.seasons.seasonNotAired')}
        style={[styles.badge, { width: size, height: size, borderColor }, ring, style]}
      >
        <Icon
          name="time-outline"
          size={isCard ? 14 : 13}
          color={isCard ? 'rgba(255,255,255,0.85)' : 'gray'}
        />
      </View>
    );
  }
  const emptyRing = isCard ? 'rgba(255,255,255,0.5)' : colors.border;
  const looks = {
    completed: {},
    not_started: { icon: null, style: { ...ring, borderColor: emptyRing } },
    watching: {
      icon: 'refresh',
      iconColor: colors.primary,
      style: { ...ring, borderColor: colors.primary },
    },
  } as const;
  const look = looks[status];
  const action = clears ? 'markUnwatched' : 'markWatched';
  return (
    <QuickCheckButton
      {...look}
      // In the tick's default colour the busy dots would be invisible in an empty ring.
      iconColor={status === 'completed' ? undefined : colors.primary}
      size={size}
      busy={busy}
      disabled={disabled}
      onPress={onPress}
      accessibilityLabel={`${title}: ${t(`showDetail.seasons.${action}`)}`}
      style={['style' in look && look.style, style]}
    />
  );
}

const styles = StyleSheet.create({
  badge: { alignItems: 'center', justifyContent: 'center', borderRadius: 12 },
});
