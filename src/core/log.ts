/** A log line, or just its beginning: always starts with the area's tag, such as "[lists]". */
export type LogTag = `[${string}]${string}`;

/** The message of anything thrown in its own words, for logs. */
export function rawErrorMessage(error: unknown): string {
  // The backend client starts the message of a failed connection with the error's class.
  return String((error as Error | null)?.message ?? error).replace(/^(Type|Timeout)Error: /, '');
}

const isErrorLike = (value: unknown) =>
  typeof value === 'object' && value !== null && 'message' in value;

/** Logs a failure that the app survives. An error among the details is reduced to its message. */
export function logWarning(line: LogTag, ...details: unknown[]): void {
  console.warn(line, ...details.map((item) => (isErrorLike(item) ? rawErrorMessage(item) : item)));
}
