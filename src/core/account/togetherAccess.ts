import { createUserValue } from './userValue';

/** Whether the user may use the Together area; null until that is decided. */
const access = createUserValue<boolean | null>(null);

export const getTogetherAccessCache = access.get;
export const setTogetherAccessCache = access.set;

/** Every member with an e-mail address may use the Together area. */
export function canAccessTogether(email: unknown): boolean {
  return typeof email === 'string' && email.trim() !== '';
}
