import '@/platform/webCrypto';

/** A version 4 UUID. `crypto.randomUUID` is missing on the phone and on pages without HTTPS. */
export function randomId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(32));
  let next = 0;
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (digit) => {
    const random = bytes[next++] ?? 0;
    return (digit === 'x' ? random % 16 : 8 + (random % 4)).toString(16);
  });
}
