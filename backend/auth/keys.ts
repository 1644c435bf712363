import { randomBytes } from 'node:crypto';

import type { Database } from '../database/database.ts';
import type { ServerSettings } from '../server/settings.ts';

export type Keys = {
  /** Signs the access tokens. */
  signing: string;
  /** The app's key, for anonymous access. */
  publishable: string;
  /** Full access; only edge functions and tests have it. */
  service: string;
};

/** The configured keys, or those generated when the database was first opened. */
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
