/** Replaces the response to matching requests until the returned function is called. */
export function interceptRequests(
  method: string,
  path: string,
  respond: (address: string) => Promise<Response>,
) {
  const send = globalThis.fetch;
  const spy = jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation((address, options) =>
      String(address).includes(path) && (options?.method ?? 'GET') === method
        ? respond(String(address))
        : send(address, options),
    );
  return () => spy.mockRestore();
}

export const badRequest = async () =>
  new Response('{"message":"refused"}', {
    status: 400,
    headers: { 'content-type': 'application/json' },
  });

/** A refusal by the database, which always carries a code. */
export const refusedWrite = async () =>
  new Response('{"code":"42501","message":"refused"}', {
    status: 403,
    headers: { 'content-type': 'application/json' },
  });

export const gatewayTimeout = async () => new Response('Gateway Timeout', { status: 504 });

export const tooManyRequests = async () => new Response('Too Many Requests', { status: 429 });

export const lostConnection = async () => {
  throw new TypeError('Network request failed');
};

/**
 * Lets requests of one kind arrive but loses their responses, until the function returned is called.
 * With `later`, only the first response is lost: all requests after it succeed, or all fail.
 */
export function loseResponses(
  method: string,
  path: string,
  {
    later,
    respond = lostConnection,
  }: { later?: 'succeed' | 'fail'; respond?: () => Promise<Response> } = {},
) {
  const send = globalThis.fetch;
  let hasLost = false;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    // Not a lost connection, after which the client would repeat a read for seconds.
    if (hasLost && later === 'fail') return badRequest();
    const response = await send(address, options);
    const isMatch = String(address).includes(path) && (options?.method ?? 'GET') === method;
    if (!isMatch || (hasLost && later)) return response;
    hasLost = true;
    return respond();
  });
  return () => spy.mockRestore();
}

/** Lets requests of one kind arrive but holds their responses back until `release` is called. */
export function holdResponses(method: string, path: string) {
  const send = globalThis.fetch;
  const [arrival, permission] = [createGate(), createGate()];
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const response = await send(address, options);
    if (!String(address).includes(path) || (options?.method ?? 'GET') !== method) return response;
    arrival.open();
    await permission.opened;
    return response;
  });
  function release() {
    spy.mockRestore();
    permission.open();
  }
  return { arrival: arrival.opened, release };
}

export function createGate() {
  let open = () => {};
  const opened = new Promise<void>((resolve) => {
    open = resolve;
  });
  return { opened, open };
}
