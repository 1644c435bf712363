import { createElement } from 'react';

/**
 * A browser that translates the page replaces each text by an element. React then changes the old text in vain
 * and fails to remove it, unless it was all that its element held. So it gets an element of its own.
 */
export const textBesideElement = (text: string, key: number) =>
  createElement('span', { key }, text);
