/** A real anchor, reachable by keyboard. The empty handler keeps the press from its ancestors. */
export function textLink(url: string): object {
  return { href: url, hrefAttrs: { target: '_blank', rel: 'noopener' }, onPress: () => {} };
}
