/** The message of anything thrown, fit to be shown. */
export function errorMessage(error: unknown): string {
  // The backend client starts the message of a failed connection with the error's class.
  return String((error as Error | null)?.message ?? error).replace(/^(Type|Timeout)Error: /, '');
}
