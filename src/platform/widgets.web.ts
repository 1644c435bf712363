/** A browser has no home screen. */
export const hasWidgets = false;

export function registerWidgetHandler(): void {}

export const isWidgetPlaced = async () => false;

export async function renderPlacedWidgets(): Promise<void> {}
