import { onUserChange } from './userChange';

let cached: boolean | null = null;
onUserChange(() => {
  cached = null;
});

/** Every member with an e-mail address may use the Together area. */
export function canAccessTogether(email: unknown): boolean {
  return typeof email === 'string' && email.trim() !== '';
}

/** The cached decision; null until one is made. */
export function getTogetherAccessCache(): boolean | null {
  return cached;
}

export function setTogetherAccessCache(value: boolean): void {
  cached = value;
}
