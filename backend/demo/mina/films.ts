/*
 * Lists the films in one member's library as viewings, from which minaRows makes the entries. Most
 * are named by label, because other demo data refers to them or because they show a special case,
 * such as a missing runtime. The rest are picked from the older films to fill the watchlist.
 */
import type { Catalogue } from '../catalogue/catalogue.ts';
import { pickSome } from '../catalogue/random.ts';
import type { FilmViewing } from '../library/viewing.ts';
import { daysAgo } from '../moments.ts';

/** Her 46 films, 36 of them still to see, so that the watchlist has a second page. */
export function minaFilms(catalogue: Catalogue): FilmViewing[] {
  const viewing = (label: `F${string}`, fields: Omit<FilmViewing, 'film'>): FilmViewing => ({
    film: catalogue.byLabel(label),
    ...fields,
  });
  // Films that were seen become favourites the day after the first viewing: F21 was seen 205 days
  // ago and marked 204 days ago.
  const favourite = (days: number) => ({
    is_favorite: true,
    favorited_at: daysAgo(catalogue.start, days),
  });
  // Without "as const" the labels would widen to string, which viewing does not accept.
  const coming = ['F02', 'F03', 'F04', 'F05', 'F06', 'F07', 'F08', 'F09'] as const;
  // The 900 days keep each release well before the day of adding, which runs from 400 days ago for
  // the first pick down to 58 for the nineteenth (400 - 18 * 19).
  const older = catalogue
    .filmsOf('older')
    .filter((film) => !film.mood && film.releaseDate! < daysAgo(catalogue.start, 900));

  return [
    ...coming.map((label) => viewing(label, { added: 30 })),
    viewing('F10', { added: 210, columns: { release_date: null } }),
    viewing('F11', { added: 185, columns: { runtime: null } }),
    viewing('F12', { added: 170, columns: { genres: null } }),
    viewing('F13', { added: 140 }),
    viewing('F14', { added: 128 }),
    viewing('F15', { added: 44 }),
    viewing('F16', { added: 112 }),
    viewing('F17', { added: 111 }),
    viewing('F18', { added: 111 }),
    ...pickSome(older, 19, 'watchlist').map((film, index) => ({ film, added: 400 - index * 19 })),

    viewing('F01', { seen: [390], columns: favourite(389) }),
    viewing('F19', { seen: [10] }),
    viewing('F20', { seen: [12] }),
    viewing('F21', { seen: [205, 20], columns: favourite(204) }),
    viewing('F22', { seen: [33] }),
    viewing('F23', { seen: [50] }),
    viewing('F24', { seen: [301], undated: true }),
    viewing('F25', { seen: [301], undated: true }),
    viewing('F26', { seen: [300], undated: true }),
    viewing('F27', { added: 75, columns: { ...favourite(75), status: null } }),
  ];
}
