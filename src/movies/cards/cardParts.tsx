import { type ComponentProps, useEffect } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { idleCircle, type PlanInputs } from '@/ui/controls/PlanButton';
import { QuickCheckButton } from '@/ui/controls/QuickCheckButton';
import { DURATION } from '@/ui/motion/motion';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Text, type TextProps } from '@/ui/Text';

import type { CardFilm } from './filmLabels';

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

type ButtonProps = { title: string | null | undefined; size: number; style?: StyleProp<ViewStyle> };

export function TickButton(props: ButtonProps & { busy?: boolean; onPress: () => void }) {
  const { title, style, ...button } = props;
  const { t } = useTranslation();
  return (
    <QuickCheckButton
      {...button}
      accessibilityLabel={t('showDetail.seasons.markWatched')}
      accessibilityHint={title ?? undefined}
      iconColor="#FFFFFF"
      style={[idleCircle, style]}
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

type BadgeProps = ComponentProps<typeof ImageBadge> & { tone?: 'primary' | 'accent' };

export function Badge({ tone = 'primary', ...badge }: BadgeProps) {
  return (
    <ImageBadge {...badge} background={tone} color={tone === 'primary' ? 'onPrimary' : undefined} />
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
  // A line shrinks to its content, so a cut one keeps its ellipsis in either direction.
  line: { maxWidth: '100%', alignSelf: 'flex-start' },
});
