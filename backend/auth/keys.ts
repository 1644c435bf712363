import { randomBytes } from 'node:crypto';

import type { Database } from '../database/database.ts';
import type { ServerSettings } from '../server/settings.ts';

export type Keys = {
  /** Signs the access tokens. */
  signing: string;
  /** Opens the backend to the app, as nobody in particular. */
  publishable: string;
  /** Opens everything; only edge functions and tests hold it. */
  service: string;
};

/** The keys as set, else those made when the database was first opened. */
export async function loadKeys(database: Database, settings: ServerSettings): Promise<Keys> {
  await database.query(
    `insert into server.settings values ('signing key', $1), ('service key', $2) on conflict do nothing`,
    [randomBytes(32).toString('hex'), randomBytes(32).toString('hex')],
  );
  const { rows } = await database.query<{ name: string; value: string }>(
    'select * from server.settings',
  );
  const stored = (name: string) => rows.find((row) => row.name === name)?.value ?? '';
  return {
    signing: settings.signingKey ?? stored('signing key'),
    publishable: settings.publishableKey,
    service: settings.serviceKey ?? stored('service key'),
  };
}
