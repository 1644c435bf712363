import { startBackend } from '../backend/testing/startBackend';

import { findBrowser } from '../backend/testing/browser';

/** Starts the built app with its backend; the journeys find address and browser in the environment. */
export default async () => {
  process.env.CHROMIUM_PATH = findBrowser();
  const { address } = await startBackend(['--app']);
  process.env.APP_URL = address;
};
