type AuthResponse = { error: Error | null };

/** The error of an auth request, whether the client returns the error or throws it. */
export function failureOf(request: Promise<AuthResponse>): Promise<Error | null> {
  return request.then(
    ({ error }) => error,
    (error: Error) => error,
  );
}
