/** For a Latin name inside right-to-left text: a browser would clip the start of the name. */
export const clippedWord: object = {
  display: 'inline-block',
  maxWidth: '100%',
  // Clipped in height too, the name would stand above its line in Safari.
  overflowX: 'clip',
  textOverflow: 'ellipsis',
  direction: 'ltr',
};
