/** A text that stands beside elements in a `Text`. On a phone nothing else changes it. */
export const textBesideElement = (text: string, _key: number) => text;
