/** The message of anything thrown. */
export function errorMessage(error: unknown): string {
  return (error as Error | null)?.message ?? String(error);
}
