import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { csv, zip } from './formats.ts';
import { imdbList, imdbRatings } from './imdb.ts';
import { traktZip } from './trakt.ts';
import { tvTimeActivity, tvTimeExtensionZip, tvTimeZip } from './tvTime.ts';
import { ROOT } from '../../server/fingerprint.ts';
import { page } from '../../server/pages.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';

const SAMPLES_PATH = '/imports';

/** Exports to try the importers with. Their dates follow the demo's start. */
const SAMPLES = {
  'tvtime.zip': tvTimeZip,
  'tvtime-extension.zip': tvTimeExtensionZip,
  'activity_history.csv': tvTimeActivity,
  'tvtime-empty.zip': () => zip({ 'devices.csv': csv('device,last_seen', [['phone', '2021']]) }),
  'not-an-export.json': () => JSON.stringify({ shopping: ['tea', 'popcorn'] }),
  'imdb-ratings.csv': imdbRatings,
  // IMDb names its files like this.
  '98fcfa09-96b4-44c8-ab65-737cacc3572c.csv': imdbList,
  'trakt.zip': traktZip,
} satisfies Record<string, (catalogue: Catalogue) => string | Uint8Array>;

export type SampleName = keyof typeof SAMPLES;

const NAMES = Object.keys(SAMPLES) as SampleName[];

export function writeSampleFiles(catalogue: Catalogue): void {
  const folder = path.join(ROOT, 'demo', 'imports');
  mkdirSync(folder, { recursive: true });
  for (const name of NAMES) writeFileSync(path.join(folder, name), SAMPLES[name](catalogue));
}

/** The list of samples or one of them, for downloading to a phone. */
export function sampleResponse(catalogue: Catalogue, pathname: string): Response | undefined {
  if (pathname === SAMPLES_PATH) {
    const links = NAMES.map((name) => `<p><a href="${SAMPLES_PATH}/${name}">${name}</a></p>`);
    return page('Sample files to import', links.join('\n'));
  }
  const name = NAMES.find((sample) => pathname === `${SAMPLES_PATH}/${sample}`);
  if (!name) return undefined;
  return new Response(Buffer.from(SAMPLES[name](catalogue)), {
    headers: {
      'content-type': 'application/octet-stream',
      'content-disposition': `attachment; filename="${name}"`,
    },
  });
}
