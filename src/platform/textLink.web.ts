/** A link of the browser's own, which keys reach too. It keeps the press from what lies around it. */
export function textLink(url: string): object {
  return { href: url, hrefAttrs: { target: '_blank', rel: 'noopener' }, onPress: () => {} };
}
