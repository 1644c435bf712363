/** For a Latin name inside right-to-left text: a browser would clip the start of the name. */
export const clippedWord: object = {
  display: 'inline-block',
  maxWidth: '100%',
  overflow: 'clip',
  textOverflow: 'ellipsis',
  direction: 'ltr',
};
