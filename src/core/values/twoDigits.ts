/** Pads a number with a leading zero: 5 gives "05". */
export function twoDigits(number: number): string {
  return String(number).padStart(2, '0');
}
