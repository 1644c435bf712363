import { spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';

/** Starts a backend of its own for this test run; resolves with what it says of itself. */
export async function startBackend(parameters = []) {
  process.env.BACKEND_SERVICE_KEY ??= randomBytes(16).toString('hex');
  process.env.BACKEND_SIGNING_KEY ??= randomBytes(16).toString('hex');
  // The app must ask the server that it comes from, not the one of the service tests.
  const env = { ...process.env };
  delete env.BACKEND_URL;
  const backend = spawn(
    process.execPath,
    ['--import', 'tsx', 'backend/testing/serve.ts', ...parameters],
    { stdio: ['ignore', 'pipe', 'inherit'], env },
  );
  (globalThis.vondrelBackends ??= []).push(backend);
  return new Promise((resolve, reject) => {
    let said = '';
    backend.stdout.on('data', (part) => {
      said += part;
      const line = said.split('\n').find((text) => text.startsWith('{') && text.endsWith('}'));
      if (line) resolve(JSON.parse(line));
    });
    backend.once('exit', () => reject(new Error('The backend for the tests did not start.')));
  });
}
