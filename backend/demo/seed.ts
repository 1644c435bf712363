/*
 * Builds most demo rows in memory from one catalogue and then writes everything in a single
 * transaction. The builders share that catalogue, and some also take Mina's titles or the account
 * rows. The steps after the main insert add to rows that are already stored or derive new ones
 * from them, so their order matters.
 */
import { makeAccounts } from './accounts/accounts.ts';
import { adminRows } from './accounts/admin.ts';
import { followRows } from './accounts/follows.ts';
import { inboxRows } from './accounts/inboxes.ts';
import { insertAccounts } from './accounts/insertAccounts.ts';
import { kianRows } from './accounts/kian.ts';
import { tasteRows } from './accounts/taste.ts';
import { buildCatalogue } from './catalogue/catalogue.ts';
import { communityRows } from './community/community.ts';
import { feedRows } from './community/feed.ts';
import { goalRows } from './goals.ts';
import { groupRows } from './groups/groups.ts';
import { backdateLists, memberListRows } from './lists/memberLists.ts';
import { playlistRows } from './lists/playlists.ts';
import { minaFilms } from './mina/films.ts';
import { minaRows } from './mina/mina.ts';
import { minaSeries } from './mina/series.ts';
import { insertAwards } from './rewards/awards.ts';
import { insertBadges } from './rewards/badges.ts';
import { insertRows, mergeRows } from './rows.ts';
import { completeServices } from './shared/entities.ts';
import { sharedRows } from './shared/shared.ts';
import { insertViews } from './shared/views.ts';
import type { Database } from '../database/database.ts';

/** Fills a new database with the demo accounts and everything that they and the catalogue bring. */
export async function seed(database: Database, start: Date): Promise<void> {
  const catalogue = buildCatalogue(start);
  const accounts = mergeRows([minaRows(catalogue), kianRows(catalogue), adminRows(catalogue)]);
  const minaTitles = [
    ...minaSeries(catalogue).map(({ series }) => series),
    ...minaFilms(catalogue).map(({ film }) => film),
  ];
  // A table keeps the place of the first part that names it, and insertRows follows that order.
  // Moving a part can therefore put rows in before those that they refer to.
  const rows = mergeRows([
    accounts,
    communityRows(catalogue, minaTitles, accounts),
    memberListRows(catalogue, minaTitles),
    playlistRows(catalogue),
    followRows(start),
    inboxRows(catalogue),
    tasteRows(start),
    goalRows(catalogue),
    groupRows(catalogue),
    sharedRows(catalogue, minaTitles),
  ]);
  // The quiet setting and the claims that insertBadges sets last only as long as this transaction,
  // so these steps can't be split over several.
  await database.transaction(async (sql) => {
    // Nothing of this earns points, makes posts or sends notices.
    await sql.exec(`select set_config('app.quiet', 'on', true)`);
    const members = makeAccounts(catalogue);
    // Accounts go first, because the rows below carry their user ids.
    await insertAccounts(sql, members, start);
    await insertRows(sql, rows);
    await completeServices(sql, catalogue);
    await insertRows(sql, feedRows(catalogue, rows));
    await backdateLists(sql);
    await insertViews(sql, start);
    // Awards and badges are read from what the steps above stored, so they come last.
    await insertAwards(sql);
    await insertBadges(sql, members, start);
  });
}
