import { airTimeRows } from './airTimes.ts';
import { entityRows } from './entities.ts';
import { filmRows } from './films.ts';
import { officialListRows } from './lists.ts';
import { newsRows } from './news.ts';
import { peopleRows } from './people.ts';
import { premiereRows } from './premieres.ts';
import { releaseRows } from './releases.ts';
import { videoRows } from './videos.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import { mergeRows, type Rows } from '../rows.ts';

/** Data shared by all members; on a hosted project, feeds and admins supply it. */
export function sharedRows(catalogue: Catalogue, minaTitles: AnyTitle[]): Rows {
  return mergeRows([
    filmRows(catalogue, minaTitles),
    peopleRows(catalogue),
    airTimeRows(catalogue),
    newsRows(catalogue),
    releaseRows(catalogue),
    premiereRows(catalogue),
    officialListRows(catalogue),
    entityRows(catalogue),
    videoRows(catalogue),
  ]);
}
