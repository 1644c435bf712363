import { LayoutAnimation, type LayoutAnimationConfig } from 'react-native';
import { Easing } from 'react-native-reanimated';

/** Durations in milliseconds. */
export const DURATION = { cut: 120, fast: 180, base: 220, slow: 280 } as const;

/** The opacity from which texts fade in: TalkBack says nothing of what is fully transparent as it appears. */
export const FADE_FROM = 0.01;

export const EASING = {
  standard: Easing.bezierFn(0.4, 0, 0.2, 1),
  enter: Easing.out(Easing.cubic),
  exit: Easing.in(Easing.cubic),
} as const;

export const SPRING = {
  press: { damping: 14, stiffness: 260, mass: 0.5 },
  /** Pop-ins that overshoot. */
  bounce: { damping: 10, stiffness: 220, mass: 0.4 },
  /** Cards and posters settling to full size. */
  card: { damping: 18, stiffness: 180, mass: 0.7 },
  /** Settling back after a short grow. */
  gentle: { damping: 20, stiffness: 150, mass: 0.8 },
} as const;

export const STAGGER = {
  step: 30,
  max: 8,
  delay: (index: number) => Math.min(index, 8) * 30,
} as const;

export const SCALE = {
  pressIn: 0.96,
  pressIcon: 0.9,
  /** Where a pop-in starts; it springs to 1 with `SPRING.bounce`. */
  popFrom: 0.7,
  posterHover: 1.03,
} as const;

export const TIMING = {
  enter: { duration: DURATION.base, easing: EASING.enter },
  exit: { duration: DURATION.fast, easing: EASING.exit },
  standard: { duration: DURATION.base, easing: EASING.standard },
} as const;

export const PRESS = { dimOpacity: 0.92 } as const;

export const SHIMMER = { duration: 1800, highlightOpacity: 0.09 } as const;

export const SCENE = {
  duration: DURATION.base,
  exitScale: 0.98,
  enterScale: 0.98,
  enterRise: 8,
} as const;

export const LAUNCH = {
  logoSize: 115,
  /** One direction of the logo's breathing. */
  pulse: 1600,
  fade: 250,
  scaleMax: 1.03,
  opacityMin: 0.92,
  glowRadius: 26,
} as const;

export const PARALLAX = {
  /** Share of the upward scroll distance by which a header image moves down. */
  rate: 0.45,
  /** Scale of the image once the content is pulled down by one header height. */
  overscrollScale: 1.08,
} as const;

const LIST_ANIMATION: LayoutAnimationConfig = {
  duration: DURATION.slow,
  create: { type: 'easeInEaseOut', property: 'opacity' },
  update: { type: 'easeInEaseOut' },
  delete: { type: 'easeInEaseOut', property: 'opacity' },
};

/** Called right before a state change that moves, adds or removes parts of a screen. */
export function animateListChange(): void {
  LayoutAnimation.configureNext(LIST_ANIMATION);
}
