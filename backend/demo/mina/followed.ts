/*
 * Builds the rows for the people and companies that one member follows. Two helpers bring both
 * kinds into the same shape, and the final map adds ids and dates by position in the list.
 */
import type { NewRow } from '@/core/backend/database';

import type { Catalogue } from '../catalogue/catalogue.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

/**
 * The columns that differ between entries. The numeric id is taken out before the spread, since it
 * becomes tmdb_id while the row's own id is a uuid.
 */
type Followed = Pick<
  NewRow<'followed_entities'>,
  'entity_type' | 'role' | 'name' | 'image_path'
> & {
  id: number;
};

/** The people, studios and services that she follows. Only her first studio has a page of its own. */
export function followedRows(catalogue: Catalogue): Rows {
  const person = (label: `P${string}`, role: 'actor' | 'director'): Followed => {
    const { id, name, profilePath } = catalogue.personByLabel(label);
    return { id, name, image_path: profilePath, entity_type: 'person', role };
  };
  const company = (entity_type: 'studio' | 'network', name: string): Followed => {
    // Studios and services are searched together by exact name. A name found in neither makes the
    // destructuring throw.
    const all = [...catalogue.studios, ...catalogue.streamingServices];
    const { id, logoPath } = all.find((entry) => entry.name === name)!;
    return { id, name, image_path: logoPath, entity_type, role: null };
  };
  // Keep the people first. Following starts at 160 days and moves 21 days per place, favourites at
  // 100 and move one day: at index 4 a person would be a favourite 96 days ago but followed only
  // 76 days ago.
  const followed = [
    person('P01', 'actor'),
    person('P03', 'actor'),
    person('P02', 'director'),
    company('studio', 'Lantern Works'),
    company('studio', 'Old Mill Pictures'),
    company('network', 'Netflix'),
  ];
  return {
    followed_entities: followed.map(({ id, ...fields }, index) => ({
      ...fields,
      id: uuid('followed', id),
      user_id: memberId('demo'),
      tmdb_id: id,
      is_following: true,
      is_favorite: fields.entity_type === 'person',
      followed_at: daysAgo(catalogue.start, 160 - index * 21),
      favorited_at: fields.entity_type === 'person' ? daysAgo(catalogue.start, 100 - index) : null,
    })),
  };
}
