import { HttpError } from './httpError.ts';

/** Decodes a URL path. */
export function decodePath(encoded: string): string {
  try {
    return decodeURIComponent(encoded);
  } catch {
    throw new HttpError(400, 'bad_request', `The address holds ${encoded}, which cannot be read`);
  }
}
