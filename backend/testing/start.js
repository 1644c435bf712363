import { startBackend } from './startBackend';

/** Starts one backend for all service tests; they find its address and keys in the environment. */
export default async () => {
  const { address, prepared } = await startBackend();
  process.env.BACKEND_URL = address;
  process.env.PREPARED_DATA = prepared;
};
