import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';

import { buildWebApp } from './buildWebApp.ts';
import { openData, lockDataFolder } from './data.ts';
import { createGateway } from './gateway.ts';
import { listener } from './http.ts';
import { type ServerSettings, StartError } from './settings.ts';
import { loadKeys } from '../auth/keys.ts';
import { keepAlive } from '../demo/live.ts';
import { serveRealtime } from '../realtime/realtime.ts';

/** The client puts lists of 200 ids into a URL, which exceeds Node's default of 16 KB. */
const MAX_HEADER_BYTES = 64 * 1024;

/** Starts the backend on loopback, optionally with the web app, which is built if necessary. */
export async function startServer(settings: ServerSettings, { withApp = false } = {}) {
  lockDataFolder(settings.dataFolder);
  const server = createServer({ maxHeaderSize: MAX_HEADER_BYTES });
  // Clients close their idle connections. If the server did, a request on its way would fail.
  server.keepAliveTimeout = 0;
  const address = `http://localhost:${await listen(server, settings.port)}`;

  // Listen first, so a port in use fails at once. Early requests wait for the data.
  const opened = open(server, address, settings, withApp);
  server.on(
    'request',
    listener(async (request) => (await opened).handle(request)),
  );
  // Both are slow at the first start, so they run in parallel.
  const [{ database, start, stopRealtime, stopRenewal }] = await Promise.all([
    opened,
    withApp ? buildWebApp() : undefined,
  ]);

  return {
    address,
    database,
    /** The instant that the demo data's dates follow. */
    start,
    /** Finishes pending requests, then closes the database. */
    stop: async () => {
      const closed = new Promise((resolve) => server.close(resolve));
      stopRealtime();
      stopRenewal();
      server.closeIdleConnections();
      const forceClose = setTimeout(() => server.closeAllConnections(), 3000);
      await closed;
      clearTimeout(forceClose);
      await database.close();
    },
  };
}

async function open(server: Server, address: string, settings: ServerSettings, withApp: boolean) {
  const data = await openData(settings.dataFolder, settings.demoStart, settings.withDemo);
  const keys = await loadKeys(data.database, settings);
  return {
    database: data.database,
    start: data.start,
    handle: createGateway(data, keys, { ...settings, withApp }, address),
    stopRealtime: await serveRealtime(server, data.database, keys),
    stopRenewal: await keepAlive(data.database, address),
  };
}

/** Listens on loopback only; port 0 means any free one. */
export function listen(server: Server, port: number): Promise<number> {
  return new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) => {
      const taken = `Port ${port} is in use. Set PORT to another one, or end what runs there.`;
      const sentence = error.code === 'EADDRINUSE' ? taken : `Port ${port}: ${error.message}`;
      reject(new StartError(sentence));
    });
    server.listen(port, '127.0.0.1', () => resolve((server.address() as AddressInfo).port));
  });
}
