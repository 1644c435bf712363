export const pageOrigin: string | undefined = window.location.origin;
