import { mixedRecord, personRecord } from './records.ts';
import type { RequestContext } from './tmdb.ts';
import { appearance } from '../../demo/catalogue/casting.ts';
import { byPopularity } from '../../demo/catalogue/lists.ts';
import { facePath } from '../../demo/catalogue/people.ts';
import type { Person } from '../../demo/catalogue/types.ts';

export function personDetails(person: Person, context: RequestContext) {
  const appended = (context.query.get('append_to_response') ?? '').split(',');
  return {
    ...personRecord(person, context.persian),
    // Nobody has translated one, and TMDB sends no other language's.
    biography: context.persian ? '' : person.biography,
    birthday: person.birthday,
    deathday: person.deathday,
    place_of_birth: person.placeOfBirth,
    homepage: person.homepage,
    imdb_id: person.imdbId,
    also_known_as: [],
    ...(appended.includes('combined_credits') && {
      combined_credits: combinedCredits(person, context),
    }),
    ...(appended.includes('images') && { images: { profiles: profilesOf(person) } }),
    ...(appended.includes('external_ids') && { external_ids: { imdb_id: person.imdbId } }),
  };
}

/** Everything the person has worked on, most popular first. */
export function combinedCredits(person: Person, { catalogue, persian }: RequestContext) {
  const titles = [...catalogue.films, ...catalogue.allSeries].sort(byPopularity);
  return {
    cast: titles.flatMap((title) => {
      const role = title.cast.find((member) => member.person === person);
      if (!role) return [];
      const record = { ...mixedRecord(title, persian), character: role.character };
      if (title.mediaType === 'movie') return [record];
      return [{ ...record, episode_count: appearance(title, role).episodes }];
    }),
    crew: titles.flatMap((title) =>
      title.crew
        .filter((member) => member.person === person)
        .map(({ job, department }) => ({ ...mixedRecord(title, persian), job, department })),
    ),
  };
}

function profilesOf(person: Person) {
  if (!person.profilePath) return [];
  return [1, 2, 3].map((number) => ({ file_path: facePath(person.id, number) }));
}
