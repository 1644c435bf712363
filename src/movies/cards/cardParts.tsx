import { useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/IconButton';
import { DURATION } from '@/ui/motion';
import { QuickCheckButton } from '@/ui/QuickCheckButton';
import { Text, type TextProps } from '@/ui/Text';
import { useTheme } from '@/ui/ThemeProvider';

import type { CardFilm } from './filmLabels';

/** The inputs of a release's add-or-remove button. */
export type PlanInputs = {
  added: boolean;
  adding: boolean;
  onAdd: () => void;
  onRemove: () => void;
};

/** What both cards take. A button shows when its handler is given. */
export type CardProps = {
  item: CardFilm;
  onOpen: () => void;
  /** A line under the year and runtime. */
  extraMeta?: string;
  onCheck?: () => void;
  checking?: boolean;
  plan?: PlanInputs;
  onOpenMenu?: () => void;
  /** Fades the card out; the screen takes it off the list afterwards. */
  removing?: boolean;
};

const IDLE_ICON = 'rgba(255,255,255,0.92)';

type ButtonProps = { title: string | null | undefined; size: number; style?: StyleProp<ViewStyle> };

export function TickButton(props: ButtonProps & { busy?: boolean; onPress: () => void }) {
  const { title, style, ...button } = props;
  const { t } = useTranslation();
  return (
    <QuickCheckButton
      {...button}
      accessibilityLabel={t('showDetail.seasons.markWatched')}
      accessibilityHint={title ?? undefined}
      iconColor={IDLE_ICON}
      style={[styles.idle, style]}
    />
  );
}

/** `solid` keeps the primary colour also before the film is added. */
export function PlanButton(props: ButtonProps & { plan: PlanInputs; solid?: boolean }) {
  const { plan, title, size, solid, style } = props;
  const { t } = useTranslation();
  const isIdle = !plan.added && !solid;
  return (
    <QuickCheckButton
      size={size}
      icon={plan.added ? 'checkmark' : 'add'}
      busy={plan.adding}
      onPress={plan.added ? plan.onRemove : plan.onAdd}
      accessibilityLabel={t(`moviesLibrary.planToWatch.${plan.added ? 'remove' : 'add'}`)}
      accessibilityHint={title ?? undefined}
      iconColor={isIdle ? IDLE_ICON : undefined}
      style={[isIdle && styles.idle, style]}
    />
  );
}

export function MenuButton(props: ButtonProps & { onPress: () => void; overPoster?: boolean }) {
  const { title, overPoster, ...button } = props;
  const { t } = useTranslation();
  return (
    <IconButton
      {...button}
      icon="ellipsis-vertical"
      label={t('moviesLibrary.moreOptions')}
      accessibilityHint={title ?? undefined}
      iconSize={overPoster ? 14 : 18}
      color={overPoster ? '#FFFFFF' : 'gray'}
      background={overPoster ? 'rgba(0,0,0,0.55)' : undefined}
    />
  );
}

type BadgeProps = { label: string; tone?: 'primary' | 'accent'; style?: StyleProp<ViewStyle> };

export function Badge({ label, tone = 'primary', style }: BadgeProps) {
  const { colors } = useTheme();
  const color = tone === 'primary' ? 'onPrimary' : '#FFFFFF';
  return (
    <View style={[styles.badge, { backgroundColor: colors[tone] }, style]}>
      <Text size={10} weight="800" color={color} numberOfLines={1}>
        {label}
      </Text>
    </View>
  );
}

/** One line of a card; nothing at all without a text. */
export function CardLine({ children, ...text }: TextProps) {
  if (!children) return null;
  return (
    <Text variant="caption" color="gray" numberOfLines={1} style={styles.line} {...text}>
      {children}
    </Text>
  );
}

/** Fades a leaving card out while it shrinks to `endScale`. */
export function useRemovalStyle(removing: boolean | undefined, endScale: number) {
  const shown = useSharedValue(1);
  useEffect(() => {
    shown.set(removing ? withTiming(0, { duration: DURATION.base }) : 1);
  }, [removing, shown]);
  return useAnimatedStyle(() => ({
    opacity: shown.get(),
    transform: [{ scale: endScale + (1 - endScale) * shown.get() }],
  }));
}

const styles = StyleSheet.create({
  idle: { backgroundColor: 'rgba(0,0,0,0.35)', borderWidth: 1.5, borderColor: '#FFFFFF80' },
  badge: { paddingHorizontal: 7, paddingVertical: 2, borderRadius: 6, pointerEvents: 'none' },
  // A line shrinks to its content, so a cut one keeps its ellipsis in either direction.
  line: { maxWidth: '100%', alignSelf: 'flex-start' },
});
