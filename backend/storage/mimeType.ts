const SIGNATURES: [hex: string, type: string][] = [
  ['89504e47', 'image/png'],
  ['ffd8ff', 'image/jpeg'],
  ['47494638', 'image/gif'],
];

/** Detects the type from the first bytes: the app uploads SVGs as image/jpeg. */
export function mimeType(bytes: Buffer): string {
  const start = bytes.subarray(0, 12).toString('hex');
  const found = SIGNATURES.find(([signature]) => start.startsWith(signature));
  if (found) return found[1];
  if (start.startsWith('52494646') && start.endsWith('57454250')) return 'image/webp';
  // Comments go first: one pattern for both would backtrack exponentially.
  const text = bytes.toString('utf8', 0, 1000).replace(/<!--[^]*?-->/g, '');
  return /^\s*(<\?xml[^>]*>\s*)?<svg[\s>]/.test(text)
    ? 'image/svg+xml'
    : 'application/octet-stream';
}
