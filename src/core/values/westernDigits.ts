/** Replaces Persian and Arabic digits. */
export function withWesternDigits(text: string): string {
  return text.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 15));
}

/** For a number, code, username or address, as typed: some keyboards add half-spaces and marks of direction. */
export function plainInput(text: string): string {
  return withWesternDigits(text).replace(/[\u200c\u200e\u200f\u202a-\u202e\u2066-\u2069]/g, '');
}
