/** Replaces the response to matching requests until the returned function is called. */
export function interceptRequests(method: string, path: string, respond: () => Promise<Response>) {
  const send = globalThis.fetch;
  const spy = jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation((address, options) =>
      String(address).includes(path) && (options?.method ?? 'GET') === method
        ? respond()
        : send(address, options),
    );
  return () => spy.mockRestore();
}

export const badRequest = async () =>
  new Response('{"message":"refused"}', {
    status: 400,
    headers: { 'content-type': 'application/json' },
  });

export const lostConnection = async () => {
  throw new TypeError('Network request failed');
};

/**
 * Lets requests of one kind arrive but loses their responses, until the function returned is called.
 * With `failsLater`, every request after the first lost response fails too.
 */
export function loseResponses(method: string, path: string, { failsLater = false } = {}) {
  const send = globalThis.fetch;
  let hasLost = false;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    // Not a lost connection, after which the client would repeat a read for seconds.
    if (hasLost && failsLater) return badRequest();
    const response = await send(address, options);
    const isLost = String(address).includes(path) && (options?.method ?? 'GET') === method;
    hasLost ||= isLost;
    return isLost ? lostConnection() : response;
  });
  return () => spy.mockRestore();
}
