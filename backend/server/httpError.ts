/** An error that the gateway turns into a response with this status. */
export class HttpError extends Error {
  readonly status: number;
  readonly code: string;
  readonly extra: Record<string, unknown>;

  constructor(status: number, code: string, message: string, extra = {}) {
    super(message);
    this.status = status;
    this.code = code;
    this.extra = extra;
  }
}

/** The error in the format that the client expects from the service at this path. */
export function errorResponse(path: string, failure: HttpError): Response {
  const { status, code, message, extra } = failure;
  const body = path.startsWith('/auth/')
    ? { code: status, error_code: code, msg: message }
    : path.startsWith('/storage/')
      ? { statusCode: String(status), error: code, message }
      : { code, message, details: null, hint: null };
  return Response.json({ ...body, ...extra }, { status });
}
