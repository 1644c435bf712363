/** What the server reads from its environment. Every setting is described in .env.example. */
export type ServerSettings = {
  port: number;
  /** Folder of the database and the uploaded pictures. */
  dataFolder: string;
  publishableKey: string;
  /** Generated at the first start when not set. */
  serviceKey: string | undefined;
  signingKey: string | undefined;
  /** URLs that a sign-in may redirect to, besides the app's own. */
  redirects: string[];
  /** The moment around which demo data is built, when it isn't now. */
  demoStart: Date | undefined;
  /**
   * False for tests of what a new hosted project has: no demo data, only public sources, and members who confirm
   * their address.
   */
  withDemo: boolean;
  /** With this key the real catalogue is served alongside the demo titles. */
  tmdbKey: string | undefined;
  /** False for a server that many tests share: one would be refused for the calls of the others. */
  limitsCalls: boolean;
};

/** A problem that the operator has to fix; printed without a stack trace. */
export class StartError extends Error {}

export function readSettings(environment: NodeJS.ProcessEnv): ServerSettings {
  const port = environment.PORT || '4300';
  if (!/^\d{1,5}$/.test(port) || Number(port) > 65535) {
    throw new StartError(`PORT must be a number from 0 to 65535, but it is "${port}".`);
  }
  const redirects = readRedirects(environment);
  const start = environment.DEMO_START;
  if (start && Number.isNaN(Date.parse(start))) {
    throw new StartError(`DEMO_START must be a date, but it is "${start}".`);
  }
  return {
    port: Number(port),
    dataFolder: environment.DATA_DIR || 'data',
    publishableKey: environment.BACKEND_PUBLISHABLE_KEY || 'vondrel-local-publishable-key',
    serviceKey: environment.BACKEND_SERVICE_KEY || undefined,
    signingKey: environment.BACKEND_SIGNING_KEY || undefined,
    redirects,
    demoStart: start ? new Date(start) : undefined,
    withDemo: true,
    tmdbKey: environment.TMDB_API_KEY || undefined,
    limitsCalls: true,
  };
}

function readRedirects(environment: NodeJS.ProcessEnv): string[] {
  const { APP_SCHEME, PRODUCT_WEB_ORIGIN, AUTH_REDIRECT_URLS = '' } = environment;
  const addresses = [
    ['APP_SCHEME', `${APP_SCHEME || 'vondrel'}://auth/callback`],
    [
      'PRODUCT_WEB_ORIGIN',
      PRODUCT_WEB_ORIGIN && `${PRODUCT_WEB_ORIGIN.replace(/\/+$/, '')}/auth/callback`,
    ],
    ...AUTH_REDIRECT_URLS.split(',').map((address: string) => [
      'AUTH_REDIRECT_URLS',
      address.trim(),
    ]),
  ];
  return addresses.flatMap(([name, address]) => {
    if (!address) return [];
    if (URL.canParse(address)) return [address];
    throw new StartError(`${name} leads to "${address}", which is no address.`);
  });
}
