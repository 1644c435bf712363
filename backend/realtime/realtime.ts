import type { Server } from 'node:http';

import { WebSocketServer } from 'ws';

import { publishedTables } from './changes.ts';
import { type Connection, openConnection } from './connection.ts';
import type { Keys } from '../auth/keys.ts';
import type { Database } from '../database/database.ts';
import { callerOf, checkKey, checkOrigin } from '../server/caller.ts';

/** Serves the WebSocket that reports new rows. Returns the function that stops it. */
export async function serveRealtime(server: Server, database: Database, keys: Keys) {
  const tables = await publishedTables(database);
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 });
  const connections = new Set<Connection>();

  server.on('upgrade', (request, socket, head) => {
    try {
      checkOrigin(request.headers);
      const url = new URL(`http://localhost${request.url}`);
      if (url.pathname !== '/realtime/v1/websocket') throw new Error('No such path');
      checkKey(url.searchParams.get('apikey'), keys);
    } catch {
      socket.on('error', () => socket.destroy());
      socket.end('HTTP/1.1 401 Unauthorized\r\nconnection: close\r\n\r\n');
      return;
    }
    sockets.handleUpgrade(request, socket, head, (webSocket) => {
      const connection = openConnection(webSocket, database, tables, (token) =>
        callerOf(token ?? keys.publishable, keys, {}),
      );
      connections.add(connection);
      webSocket.on('close', () => connections.delete(connection));
      webSocket.on('error', () => webSocket.terminate());
    });
  });

  // Queued, so that rows arrive in the order in which they were written.
  let reported = Promise.resolve();
  await database.listen('realtime', (payload) => {
    if (connections.size === 0) return;
    const insert = JSON.parse(payload);
    reported = reported.then(async () => {
      for (const connection of connections) {
        // A failing connection does not stop the others.
        await connection.report(insert).catch((error) => console.error('[realtime]', error));
      }
    });
  });

  return () => sockets.clients.forEach((client) => client.terminate());
}
