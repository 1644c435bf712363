import { Refusal } from '../server/refusal.ts';

/** A refusal with the two further fields that the client library reads here. */
export class RestError extends Refusal {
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

/** Something that a hosted project may know and this server does not. */
export function unsupported(what: string): RestError {
  return new RestError(400, 'PGRST100', `${what} not supported by this server`);
}

type DatabaseError = { code: string; message: string; detail?: string; hint?: string };

function isDatabaseError(error: unknown): error is DatabaseError {
  return error instanceof Error && 'severity' in error && 'code' in error;
}

/** Turns whatever was thrown into an error of the client's form. */
export function toRestError(error: unknown, role: string): RestError {
  if (error instanceof RestError) return error;
  if (isDatabaseError(error)) {
    const { code, message, detail = null, hint = null } = error;
    return new RestError(statusOf(code, role), code, message, detail, hint);
  }
  console.error('[rest]', error);
  return new RestError(500, 'PGRST000', 'The server failed to answer this request');
}

function statusOf(code: string, role: string): number {
  if (code === '23505' || code === '23503') return 409;
  if (code === '42501') return role === 'anon' ? 401 : 403;
  // Resources used up, stopped by an operator, or a fault in the database itself.
  if (/^(53|54|57|58|XX)/.test(code)) return 500;
  return 400;
}
