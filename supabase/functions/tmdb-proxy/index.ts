import { keepTitle } from './keepTitle.ts';
import { answer } from '../_shared/answers.ts';
import { later } from '../_shared/later.ts';
import { forMembers } from '../_shared/members.ts';
import { askTmdb } from '../_shared/tmdb.ts';

/** Hands a path of the catalogue to TMDB and its answer back, so that the key stays here. */
Deno.serve(
  forMembers(async ({ path }) => {
    const response = await askTmdb(path);
    if (!response) return answer({ error: 'This is no path of the catalogue.' }, 400);
    const text = await response.text();
    if (!response.ok) return answer(text, response.status, { 'x-tmdb-proxy': '1' });
    later(keepTitle(String(path), text));
    return answer(text, response.status);
  }),
);
