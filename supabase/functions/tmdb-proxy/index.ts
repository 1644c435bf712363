import { saveNames } from './saveNames.ts';
import { saveTitle } from './saveTitle.ts';
import { later } from '../_shared/later.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';
import { fetchTmdb } from '../_shared/tmdb.ts';

/** Proxies a catalogue request to TMDB, so that the API key stays on the server. */
Deno.serve(
  forMembers(async ({ path }) => {
    const response = await fetchTmdb(path);
    if (!response) return jsonResponse({ error: 'This is no path of the catalogue.' }, 400);
    const text = await response.text();
    if (!response.ok) return jsonResponse(text, response.status, { 'x-tmdb-proxy': '1' });
    await saveNames(String(path), text).catch((error) => console.warn('[tmdb-proxy]', error));
    later(saveTitle(String(path), text));
    return jsonResponse(text, response.status);
  }),
);
