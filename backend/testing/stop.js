import { stopBackend } from './startBackend';

export default () => Promise.all((globalThis.vondrelBackends ?? []).map(stopBackend));
