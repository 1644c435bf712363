// A browser page goes on with the screen off.
export function keepAwake(_isNeeded: boolean): void {}
