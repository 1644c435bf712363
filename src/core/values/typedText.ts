/** Replaces Persian and Arabic digits. */
export function withWesternDigits(text: string): string {
  return text.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 15));
}

/** Removes the marks of direction and zero-width spaces that copied texts and some keyboards bring along. */
export function withoutDirectionMarks(text: string): string {
  return text.replace(/[\u061c\u200b\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, '');
}

/** For a number, code, username or e-mail address: also without half-spaces and whatever else is invisible. */
export function plainInput(text: string): string {
  return withWesternDigits(text).replace(/\p{Cf}/gu, '');
}
