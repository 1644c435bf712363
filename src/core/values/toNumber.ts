/** A value from outside as a number; 0 when it does not convert. */
export function toNumber(value: unknown): number {
  return Number(value) || 0;
}
