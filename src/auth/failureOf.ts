type Answer = { error: Error | null };

/** Why a request of the sign-in service failed, whether the client answers or throws it. */
export function failureOf(request: Promise<Answer>): Promise<Error | null> {
  return request.then(
    ({ error }) => error,
    (error: Error) => error,
  );
}
