import { onUserChange } from './userChange';

let cached: boolean | null = null;
onUserChange(() => {
  cached = null;
});

/** Every member with an e-mail address may use the Together area. */
export function canAccessTogether(email: unknown): boolean {
  return typeof email === 'string' && email.trim() !== '';
}

/** The decision last stored, null while there is none. */
export function getTogetherAccessCache(): boolean | null {
  return cached;
}

export function setTogetherAccessCache(value: boolean): void {
  cached = value;
}
