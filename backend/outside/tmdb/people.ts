import { mixedRecord, personRecord } from './records.ts';
import type { RequestContext } from './tmdb.ts';
import { byPopularity, type AnyTitle } from '../../demo/catalogue/lists.ts';
import { facePath } from '../../demo/catalogue/people.ts';
import type { Person } from '../../demo/catalogue/types.ts';

export function personDetails(person: Person, context: RequestContext) {
  const appended = (context.query.get('append_to_response') ?? '').split(',');
  return {
    ...personRecord(person),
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
  const record = (title: AnyTitle) => ({
    ...mixedRecord(title, persian),
    ...(title.mediaType === 'tv' && { episode_count: title.seasons.at(-1)!.episodes.length }),
  });
  return {
    cast: titles.flatMap((title) => {
      const role = title.cast.find((member) => member.person === person);
      return role ? [{ ...record(title), character: role.character }] : [];
    }),
    crew: titles.flatMap((title) =>
      title.crew
        .filter((member) => member.person === person)
        .map(({ job, department }) => ({ ...record(title), job, department })),
    ),
  };
}

function profilesOf(person: Person) {
  if (!person.profilePath) return [];
  return [1, 2, 3].map((number) => ({ file_path: facePath(person.id, number) }));
}
