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

/** Lets requests of one kind arrive but loses their responses, until the function returned is called. */
export function loseResponses(method: string, path: string) {
  const send = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const response = await send(address, options);
    const isLost = String(address).includes(path) && (options?.method ?? 'GET') === method;
    return isLost ? lostConnection() : response;
  });
  return () => spy.mockRestore();
}
