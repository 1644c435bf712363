import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';

import { buildWebApp } from './buildWebApp.ts';
import { openData, takeFolder } from './data.ts';
import { createGateway } from './gateway.ts';
import { listener } from './http.ts';
import { type ServerSettings, StartError } from './settings.ts';
import { loadKeys } from '../auth/keys.ts';
import { keepAlive } from '../demo/live.ts';
import { serveRealtime } from '../realtime/realtime.ts';

/** The client puts lists of 200 ids into an address, for which Node's 16 KB are too few. */
const LARGEST_HEADERS = 64 * 1024;

/**
 * Starts the backend on this machine only, and with it the app, built when it has to be. Returns
 * their address and what stops them.
 */
export async function startServer(settings: ServerSettings, { withApp = false } = {}) {
  takeFolder(settings.dataFolder);
  const server = createServer({ maxHeaderSize: LARGEST_HEADERS });
  const address = `http://localhost:${await listen(server, settings.port)}`;

  // Listening comes first, so that a taken port shows at once. Who asks early waits for the data.
  const opened = open(server, address, settings);
  server.on(
    'request',
    listener(async (request) => (await opened).handle(request)),
  );
  // The first start has both to make, which takes its time.
  const [{ database, endRealtime, endRenewal }] = await Promise.all([
    opened,
    withApp ? buildWebApp() : undefined,
  ]);

  return {
    address,
    database,
    /** Answers what is under way, then closes the database. */
    stop: async () => {
      const closed = new Promise((resolve) => server.close(resolve));
      endRealtime();
      endRenewal();
      server.closeIdleConnections();
      const impatience = setTimeout(() => server.closeAllConnections(), 3000);
      await closed;
      clearTimeout(impatience);
      await database.close();
    },
  };
}

async function open(server: Server, address: string, settings: ServerSettings) {
  const data = await openData(settings.dataFolder, settings.demoStart);
  const keys = await loadKeys(data.database, settings);
  return {
    database: data.database,
    handle: createGateway(data, keys, settings, address),
    endRealtime: await serveRealtime(server, data.database, keys),
    endRenewal: await keepAlive(data.database, address),
  };
}

/** Takes the port on this machine only; 0 means any free one. */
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
