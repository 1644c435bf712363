/** A browser page shows no notifications of ours. */
export const hasNotifications = false;

export async function prepareNotifications(): Promise<void> {}

export async function listenForTaps(): Promise<void> {}

export const hasPermission = async () => false;

export const askPermission = async () => false;

export const getPushToken = async () => null;

export async function showNotification(): Promise<void> {}

export const scheduleNotification = async () => null;

export async function cancelScheduledNotification(): Promise<void> {}

export async function setAppIconBadge(): Promise<void> {}
