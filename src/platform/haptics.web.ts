// A browser gives no haptic feedback.
export function lightImpact(): void {}
export function mediumImpact(): void {}
export function selectionTick(): void {}
export function successPulse(): void {}
