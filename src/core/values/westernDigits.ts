/** Replaces Persian and Arabic digits. For fields that take a number or a code. */
export function withWesternDigits(text: string): string {
  return text.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) & 15));
}
