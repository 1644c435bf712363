import { once } from 'node:events';

export default async () => {
  const running = (globalThis.vondrelBackends ?? []).filter(({ exitCode }) => exitCode === null);
  for (const backend of running) backend.kill('SIGTERM');
  await Promise.all(running.map((backend) => once(backend, 'exit')));
};
