/** What the server reads from its environment. Every setting is described in .env.example. */
export type ServerSettings = {
  port: number;
  /** Folder of the database and the uploaded pictures. */
  dataFolder: string;
  publishableKey: string;
  /** Made at the first start when not set. */
  serviceKey: string | undefined;
  signingKey: string | undefined;
  /** Addresses that a sign-in may lead back to, besides the app's own. */
  redirects: string[];
  /** The moment around which demo data is built, when it isn't now. */
  demoStart: Date | undefined;
  /** With it the real catalogue shows beside the demo's own titles. */
  tmdbKey: string | undefined;
};

/** Something that the person who starts the server has to put right; shown without a stack. */
export class StartError extends Error {}

export function readSettings(environment: NodeJS.ProcessEnv): ServerSettings {
  const port = environment.PORT || '4300';
  if (!/^\d{1,5}$/.test(port) || Number(port) > 65535) {
    throw new StartError(`PORT must be a number from 0 to 65535, but it is "${port}".`);
  }
  const web = environment.PRODUCT_WEB_ORIGIN?.replace(/\/+$/, '');
  const redirects = [
    `${environment.APP_SCHEME || 'vondrel'}://auth/callback`,
    ...(web ? [`${web}/auth/callback`] : []),
    ...(environment.AUTH_REDIRECT_URLS || '').split(',').map((address: string) => address.trim()),
  ].filter(Boolean);
  const wrong = redirects.find((address) => !URL.canParse(address));
  if (wrong) throw new StartError(`AUTH_REDIRECT_URLS holds "${wrong}", which is no address.`);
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
    tmdbKey: environment.TMDB_API_KEY || undefined,
  };
}
