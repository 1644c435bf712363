import { hash } from './catalogue/random.ts';

/** A deterministic UUID in version 4 format. */
export function uuid(...parts: (string | number)[]): string {
  const hex = [1, 2, 3, 4]
    .map((turn) =>
      hash(turn, ...parts)
        .toString(16)
        .padStart(8, '0'),
    )
    .join('');
  const variant = '89ab'[hash('variant', ...parts) % 4];
  return [
    hex.slice(0, 8),
    hex.slice(8, 12),
    `4${hex.slice(13, 16)}`,
    `${variant}${hex.slice(17, 20)}`,
    hex.slice(20),
  ].join('-');
}

/** The id of the account that signs in with this name. */
export function memberId(name: string): string {
  return uuid('member', name);
}
