// A browser has no home screen.
export const savedPoster = () => null;

export async function savePoster(): Promise<void> {}

export function limitPosters(): void {}
