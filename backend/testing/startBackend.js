import { spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';

/** Starts a backend for this test run; resolves with the JSON line that it prints. */
export async function startBackend(parameters = []) {
  process.env.BACKEND_SERVICE_KEY ??= randomBytes(16).toString('hex');
  process.env.BACKEND_SIGNING_KEY ??= randomBytes(16).toString('hex');
  // The app must call the server that serves it, not the one of the service tests.
  const env = { ...process.env };
  delete env.BACKEND_URL;
  const backend = spawn(
    process.execPath,
    ['--import', 'tsx', 'backend/testing/serve.ts', ...parameters],
    { stdio: ['pipe', 'pipe', 'inherit'], env },
  );
  (globalThis.vondrelBackends ??= []).push(backend);
  return new Promise((resolve, reject) => {
    let output = '';
    backend.stdout.on('data', (part) => {
      output += part;
      const line = output.split('\n').find((text) => text.startsWith('{') && text.endsWith('}'));
      if (line) resolve({ ...JSON.parse(line), process: backend });
    });
    backend.once('exit', () => reject(new Error('The backend for the tests did not start.')));
  });
}

/** Closes the backend's input, at which it ends: on Windows a signal would leave its data behind. */
export async function stopBackend(backend) {
  if (backend.exitCode !== null || backend.signalCode) return;
  backend.stdin.end();
  await once(backend, 'exit');
}
