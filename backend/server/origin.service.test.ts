import { request } from 'node:http';

const SOCKET = '/realtime/v1/websocket?apikey=vondrel-local-publishable-key';
const HANDSHAKE = {
  ...{ connection: 'upgrade', upgrade: 'websocket' },
  ...{ 'sec-websocket-version': 13, 'sec-websocket-key': 'dGhlIHNhbXBsZSBub25jZQ==' },
};

/** The status of the response; 101 when a WebSocket opens. */
const statusOf = (path: string, headers: Record<string, string | number>) =>
  new Promise<number | undefined>((resolve, reject) =>
    request(process.env.BACKEND_URL + path, { headers, agent: false })
      .on('response', (response) => resolve(response.resume().statusCode))
      .on('upgrade', ({ statusCode }, socket) => {
        socket.destroy();
        resolve(statusCode);
      })
      .on('error', reject)
      .end(),
  );

test.each([
  ['a program on this machine', {}, true],
  ['the app on another port', { origin: 'http://localhost:4301' }, true],
  ['the app under the other name', { host: '127.0.0.1:4300', origin: 'http://[::1]:4301' }, true],
  ['another site', { origin: 'https://evil.test' }, false],
  ['a site that is named alike', { origin: 'http://localhost.evil.test' }, false],
  ['a frame without an origin', { origin: 'null' }, false],
  ['a name that points here', { host: 'evil.test:4300' }, false],
])('requests and WebSockets of %s', async (_case, headers, isAllowed) => {
  expect(await statusOf('/privacy', headers)).toBe(isAllowed ? 200 : 403);
  expect(await statusOf(SOCKET, { ...HANDSHAKE, ...headers })).toBe(isAllowed ? 101 : 401);
});
