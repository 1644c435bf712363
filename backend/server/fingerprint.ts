import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import path from 'node:path';

export const ROOT = path.join(import.meta.dirname, '../..');

/** A short hash of the content of the files and folders; their dates don't affect it. */
export function fingerprint(names: string[], more = ''): string {
  const hash = createHash('sha256').update(more);
  for (const file of names.flatMap(filesIn).sort()) {
    hash.update(`\n${file}\n`).update(readFileSync(path.join(ROOT, file)));
  }
  return hash.digest('hex').slice(0, 16);
}

function filesIn(name: string): string[] {
  const place = path.join(ROOT, name);
  if (!existsSync(place) || /\.test\.tsx?$/.test(name)) return [];
  if (statSync(place).isFile()) return [name];
  return readdirSync(place).flatMap((entry) => filesIn(path.join(name, entry)));
}
