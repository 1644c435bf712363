export const TIMEOUT_MESSAGE = 'The request timed out. Check your connection.';

/** The database client does not retry an error with this code. */
export const NO_RETRY_CODE = 'ABORT_ERR';

export class TimeoutError extends Error {
  override name = 'TimeoutError';
  code = NO_RETRY_CODE;

  constructor(message = TIMEOUT_MESSAGE) {
    super(message);
  }
}

/**
 * Rejects with a `TimeoutError` and aborts the signal when the work takes too long. The timer
 * decides, not the abort error, whose name and text differ between platforms.
 */
export function withTimeout<Data>(
  timeoutMs: number,
  work: (signal: AbortSignal) => Promise<Data>,
  { message, signal }: { message?: string; signal?: AbortSignal | null } = {},
): Promise<Data> {
  const controller = new AbortController();
  const abort = () => controller.abort();
  if (signal?.aborted) abort();
  signal?.addEventListener('abort', abort);
  let timer: ReturnType<typeof setTimeout>;
  return new Promise<Data>((resolve, reject) => {
    timer = setTimeout(() => {
      reject(new TimeoutError(message));
      abort();
    }, timeoutMs);
    work(controller.signal).then(resolve, reject);
  }).finally(() => {
    clearTimeout(timer);
    signal?.removeEventListener('abort', abort);
  });
}
