import { type PropsWithChildren, type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useOnboarding } from '@/onboarding/OnboardingProvider';
import { Button } from '@/ui/controls/Button';
import { ScrollPage } from '@/ui/list/List';
import { TIMING } from '@/ui/motion/motion';
import { useBottomInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { type HeaderProps, OnboardingHeader } from './OnboardingHeader';

const RISE = 12;

/** The style with which a screen's body fades in and rises. */
export function useOnboardingEnter() {
  const shown = useSharedValue(0);
  useEffect(() => shown.set(withTiming(1, TIMING.enter)), [shown]);
  return useAnimatedStyle(() => ({
    opacity: shown.get(),
    transform: [{ translateY: (1 - shown.get()) * RISE }],
  }));
}

type PageProps = PropsWithChildren<HeaderProps>;

/** A step of the first run: its header, a scrolling body and a fixed footer. */
export function StepPage({ footer, children, ...header }: PageProps & { footer: ReactNode }) {
  const enter = useOnboardingEnter();
  return (
    <Screen>
      <OnboardingHeader {...header} />
      <Animated.View style={[styles.fill, enter]}>
        <ScrollPage
          tabIndex={0}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={styles.body}
        >
          {children}
        </ScrollPage>
      </Animated.View>
      {footer}
    </Screen>
  );
}

/** The step whose button fades the screen out and ends the first run. */
export function LastStepPage({ startLabel, ...page }: PageProps & { startLabel: string }) {
  const { finishOnboarding } = useOnboarding();
  const paddingBottom = useBottomInset();
  const [started, setStarted] = useState(false);
  // State alone would let a second tap through before the next render.
  const wasPressed = useRef(false);
  const opacity = useSharedValue(1);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));

  function start() {
    if (wasPressed.current) return;
    wasPressed.current = true;
    setStarted(true);
    opacity.set(
      withTiming(0, TIMING.exit, (finished) => {
        'worklet';
        if (finished) scheduleOnRN(finishOnboarding);
      }),
    );
  }

  return (
    <Animated.View style={[styles.fill, started && styles.inert, fade]}>
      <StepPage
        {...page}
        footer={
          <View style={[styles.startBar, { paddingBottom }]}>
            <Button
              pill
              size="large"
              icon="play"
              label={startLabel}
              disabled={started}
              onPress={start}
            />
          </View>
        }
      />
    </Animated.View>
  );
}

type TitleProps = {
  before: string;
  highlight: string;
  subtitle: string;
  centered?: boolean;
  /** Stands beside the two lines of the title. */
  mark?: ReactNode;
};

export function StepTitle({ before, highlight, subtitle, centered, mark }: TitleProps) {
  const align = centered ? 'center' : 'start';
  return (
    <View style={styles.texts}>
      <View style={styles.titleRow}>
        {mark}
        <Text variant="title" size={28} heading={1} align={align} style={styles.title}>
          {`${before}\n`}
          <Text color="primary">{highlight}</Text>
        </Text>
      </View>
      <Text size={14} color="gray" align={align} style={styles.subtitle}>
        {subtitle}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  inert: { pointerEvents: 'none' },
  body: { gap: spacing.lg, paddingTop: spacing.lg, paddingBottom: spacing.lg },
  startBar: { paddingHorizontal: spacing.lg, paddingTop: spacing.sm },
  texts: { gap: spacing.sm },
  titleRow: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
  title: { flex: 1, lineHeight: 36 },
  subtitle: { lineHeight: 21 },
});
