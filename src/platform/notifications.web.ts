/** A browser page shows no notifications of ours. */
export const hasNotifications = false;

export async function prepareNotifications(): Promise<void> {}

export async function listenForTaps(): Promise<void> {}
