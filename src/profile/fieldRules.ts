import { DAY_MS, localDatePlusDays } from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';
import { plainInput } from '@/core/values/typedText';
import type { Translate } from '@/i18n/textKeys';

type Text = string | null | undefined;
type DateValue = Date | Text;

export const DISPLAY_NAME_MAX = 20;
const USERNAME_MIN = 3;
export const USERNAME_MAX = 20;
export const BIO_MAX = 120;
export const DOB_MIN_AGE = 13;
const DOB_CHANGE_COOLDOWN_DAYS = 30;

export const USERNAME_TAKEN = 'That username is taken.';

const tooLong = (max: number) => `Max ${max} characters.`;

const USERNAME_ERRORS = {
  required: 'Username is required.',
  tooShort: `At least ${USERNAME_MIN} characters.`,
  tooLong: tooLong(USERNAME_MAX),
  invalidChars: 'Use lowercase letters, numbers, and underscores only.',
};

export function normalizeUsername(value: Text): string {
  return plainInput(value ?? '')
    .trim()
    .replace(/^@+/, '')
    .toLowerCase();
}

function usernameError(username: string): string | null {
  if (!username) return USERNAME_ERRORS.required;
  if (username.length < USERNAME_MIN) return USERNAME_ERRORS.tooShort;
  if (username.length > USERNAME_MAX) return USERNAME_ERRORS.tooLong;
  if (!/^[a-z0-9_]+$/.test(username)) return USERNAME_ERRORS.invalidChars;
  // The profile page takes this name for a missing one.
  return username === 'user' ? USERNAME_TAKEN : null;
}

export function validateUsername(value: Text) {
  const username = normalizeUsername(value);
  const error = usernameError(username);
  return { ok: !error, username, error };
}

/** Translates the messages of `validateUsername`; any other is returned as it is. */
export function translateUsernameError(t: Translate, message: Text): string | null {
  const rules = Object.keys(USERNAME_ERRORS) as (keyof typeof USERNAME_ERRORS)[];
  const rule = rules.find((name) => USERNAME_ERRORS[name] === message);
  if (!rule) return message || null;
  return t(`editProfile.usernameValidation.${rule}`, { min: USERNAME_MIN, max: USERNAME_MAX });
}

function checkLength(text: string, max: number) {
  const ok = text.length <= max;
  return { ok, error: ok ? null : tooLong(max) };
}

export function validateDisplayName(value: Text) {
  const displayName = (value ?? '').trim();
  return { ...checkLength(displayName, DISPLAY_NAME_MAX), displayName };
}

export function validateBio(value: Text) {
  const bio = (value ?? '').trim();
  return { ...checkLength(bio, BIO_MAX), bio };
}

function toDate(value: DateValue): Date | null {
  const date = value instanceof Date ? value : new Date(value ?? NaN);
  return Number.isNaN(date.getTime()) ? null : date;
}

/** Reads a calendar day as local noon, which stays the same day in every time zone. */
export function parseDateOnly(value: DateValue): Date | null {
  const day = typeof value === 'string' && /^(\d{4})-(\d{2})-(\d{2})/.exec(value);
  return day ? new Date(Number(day[1]), Number(day[2]) - 1, Number(day[3]), 12) : toDate(value);
}

/** The local calendar day as YYYY-MM-DD. */
export function toDateOnlyString(value: DateValue): string | null {
  const date = parseDateOnly(value);
  return date && localDatePlusDays(0, date);
}

/** In English in every language. */
export function formatBirthDateLabel(value: DateValue): string | null {
  const date = parseDateOnly(value);
  return date && dateText(date, { month: 'long', day: 'numeric', year: 'numeric' }, 'en-US');
}

export function maxAllowedBirthDate(now = new Date()): Date {
  return new Date(now.getFullYear() - DOB_MIN_AGE, now.getMonth(), now.getDate(), 23, 59, 59, 999);
}

export function isAtLeastMinAge(birthDate: Date | null, now = new Date()): boolean {
  return !birthDate || birthDate <= maxAllowedBirthDate(now);
}

/** Days, rounded up, until the date of birth may change again. */
export function daysUntilDobUnlock(updatedAt: DateValue, now = new Date()): number {
  const changed = toDate(updatedAt);
  if (!changed) return 0;
  const unlock = new Date(changed).setDate(changed.getDate() + DOB_CHANGE_COOLDOWN_DAYS);
  return Math.max(0, Math.ceil((unlock - now.getTime()) / DAY_MS));
}

export function canChangeDateOfBirth(updatedAt: DateValue, now = new Date()): boolean {
  return daysUntilDobUnlock(updatedAt, now) === 0;
}
