import { once } from 'node:events';

export default async () => {
  const backend = globalThis.vondrelBackend;
  if (!backend || backend.exitCode !== null) return;
  backend.kill('SIGTERM');
  await once(backend, 'exit');
};
