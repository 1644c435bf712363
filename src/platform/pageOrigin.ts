/** The origin that the app was served from; a phone has none. */
export const pageOrigin: string | undefined = undefined;
