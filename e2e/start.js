import { findBrowser } from '../backend/testing/browser';
import { startBackend } from '../backend/testing/startBackend';

/** Starts the built app with its backend; the journeys find address and browser in the environment. */
export default async () => {
  process.env.CHROMIUM_PATH = findBrowser();
  const { address } = await startBackend(['--app']);
  process.env.APP_URL = address;
};
