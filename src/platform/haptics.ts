import * as Haptics from 'expo-haptics';

const ignore = () => {};

/** For the start of a press. */
export function lightImpact(): void {
  Haptics.impactAsync(Haptics.ImpactFeedbackStyle.Light).catch(ignore);
}

export function mediumImpact(): void {
  Haptics.impactAsync(Haptics.ImpactFeedbackStyle.Medium).catch(ignore);
}

/** The tick of a control that moves from one choice to the next. */
export function selectionTick(): void {
  Haptics.selectionAsync().catch(ignore);
}

export function successPulse(): void {
  Haptics.notificationAsync(Haptics.NotificationFeedbackType.Success).catch(ignore);
}
