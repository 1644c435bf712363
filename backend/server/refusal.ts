/** A request that cannot be served, thrown from anywhere below the gateway. */
export class Refusal extends Error {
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

/** The refusal in the form that the client library expects of the service behind the path. */
export function refusalResponse(path: string, refusal: Refusal): Response {
  const { status, code, message, extra } = refusal;
  const body = path.startsWith('/auth/')
    ? { code: status, error_code: code, msg: message }
    : path.startsWith('/storage/')
      ? { statusCode: String(status), error: code, message }
      : { code, message, details: null, hint: null };
  return Response.json({ ...body, ...extra }, { status });
}
