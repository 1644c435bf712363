import { HttpError } from '../server/httpError.ts';

/** An HTTP error with the two extra fields that the REST client reads. */
export class RestError extends HttpError {
  constructor(
    status: number,
    code: string,
    message: string,
    details: string | null = null,
    hint: string | null = null,
  ) {
    super(status, code, message, { details, hint });
  }
}

/** The error for a feature that a hosted project has and this server lacks. */
export function unsupported(what: string): RestError {
  return new RestError(400, 'PGRST100', `${what} not supported by this server`);
}

type DatabaseError = { code: string; message: string; detail?: string; hint?: string };

function isDatabaseError(error: unknown): error is DatabaseError {
  return error instanceof Error && 'severity' in error && 'code' in error;
}

/** Converts anything thrown into an error in the client's format. */
export function toRestError(error: unknown, role: string): RestError {
  if (error instanceof RestError) return error;
  if (isDatabaseError(error)) {
    const { code, message, detail = null, hint = null } = error;
    return new RestError(statusOf(code, role), code, message, detail, hint);
  }
  console.error('[rest]', error);
  return new RestError(500, 'PGRST000', 'The server failed to handle this request');
}

function statusOf(code: string, role: string): number {
  if (code === '23505' || code === '23503') return 409;
  if (code === '42501') return role === 'anon' ? 401 : 403;
  // Insufficient resources, operator intervention, or an internal database error.
  if (/^(53|54|57|58|XX)/.test(code)) return 500;
  return 400;
}
