import { backend } from '../_shared/backend.ts';
import { readChosenTitle } from '../_shared/chosenTitle.ts';
import { AdminError, forAdmins } from '../_shared/members.ts';

/** The screen renders every entry; the rest follow as these are resolved. */
const MOST_LISTED = 100;

async function listUnmatched(table: string, columns: string) {
  const unmatched = backend.from(table).select(columns).is('tmdb_id', null);
  const { data } = await unmatched.order('title').limit(MOST_LISTED).throwOnError();
  return { items: data };
}

async function saveMatch(table: string, key: Record<string, unknown>, match: object) {
  const { data } = await backend.from(table).update(match).match(key).select().throwOnError();
  if (data.length === 0) throw new AdminError('This entry no longer exists.');
}

/** Titles of outside sources that have no TMDB title yet, and the matches that admins choose. */
Deno.serve(
  forAdmins({
    list_seasonal_unmatched: () => listUnmatched('seasonal_matches', 'anilist_id, title'),

    list_cinemascore_unmatched: () =>
      listUnmatched('cinemascore_films', 'cinemascore_id, title, year, grade'),

    async resolve_seasonal({ anilist_id, tmdb_id, media_type }) {
      if (!Number.isInteger(anilist_id)) throw new AdminError('The AniList id is not valid.');
      await readChosenTitle(media_type, tmdb_id);
      const match = { tmdb_id, media_type, updated_at: new Date().toISOString() };
      await saveMatch('seasonal_matches', { anilist_id }, match);
      // Stored pages do not name their AniList ids, so all are marked stale and rebuilt on use.
      const stale = { updated_at: new Date(0).toISOString() };
      await backend.from('anime_seasonal_page_cache').update(stale).gte('page', 1).throwOnError();
      return {};
    },

    async resolve_cinemascore({ cinemascore_id, tmdb_id }) {
      await readChosenTitle('movie', tmdb_id);
      const match = { tmdb_id, matched_at: new Date().toISOString() };
      await saveMatch('cinemascore_films', { cinemascore_id: String(cinemascore_id) }, match);
      return {};
    },
  }),
);
