import { findBrowser } from '../backend/testing/browser';
import { startBackend } from '../backend/testing/startBackend';

/** Finds the browser, and builds app and demo data once: each journey file then starts its own copy. */
export default async () => {
  process.env.CHROMIUM_PATH = findBrowser();
  await startBackend(['--app']);
};
