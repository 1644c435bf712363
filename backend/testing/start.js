import { spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';

/** Starts one backend for all service tests; they find its address and keys in the environment. */
export default async () => {
  process.env.BACKEND_SERVICE_KEY = randomBytes(16).toString('hex');
  process.env.BACKEND_SIGNING_KEY = randomBytes(16).toString('hex');
  const backend = spawn(process.execPath, ['--import', 'tsx', 'backend/testing/serve.ts'], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  globalThis.vondrelBackend = backend;
  const { address, prepared } = await new Promise((resolve, reject) => {
    backend.stdout.once('data', (line) => resolve(JSON.parse(line)));
    backend.once('exit', () => reject(new Error('The backend for the tests did not start.')));
  });
  process.env.BACKEND_URL = address;
  process.env.PREPARED_DATA = prepared;
};
