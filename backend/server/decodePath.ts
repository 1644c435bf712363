import { Refusal } from './refusal.ts';

/** A path of an address as text. */
export function decodePath(encoded: string): string {
  try {
    return decodeURIComponent(encoded);
  } catch {
    throw new Refusal(400, 'bad_request', `The address holds ${encoded}, which cannot be read`);
  }
}
