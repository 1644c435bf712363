import type { Catalogue } from '../catalogue/catalogue.ts';
import type { Rows } from '../rows.ts';

/** Each title's cast, directors, networks and age rating. */
export function peopleRows(catalogue: Catalogue): Rows {
  const titles = [...catalogue.films, ...catalogue.allSeries];
  const services = new Map(catalogue.streamingServices.map((service) => [service.id, service]));
  return {
    title_people: titles.flatMap(({ mediaType, id, cast, crew }) => {
      const key = { media_type: mediaType, tmdb_id: id };
      const directors = crew.filter(({ job }) => job === 'Director');
      return [
        ...cast.map(({ person }) => ({ person, job: 'actor' })),
        ...directors.map(({ person }) => ({ person, job: 'director' })),
      ].map(({ person, job }) => ({ ...key, person_id: person.id, name: person.name, job }));
    }),
    title_sources: titles.flatMap((title) => {
      const key = { media_type: title.mediaType, tmdb_id: title.id };
      const networks = title.mediaType === 'tv' ? title.networks : [];
      return [
        ...networks.map((network) => ({ ...network, kind: 'network' })),
        ...title.providers.map((id) => ({ ...services.get(id)!, kind: 'streaming' })),
      ].map(({ name, logoPath, kind }) => ({ ...key, kind, name, logo_path: logoPath }));
    }),
    title_age_ratings: titles.map(({ mediaType, id, certification }) => ({
      media_type: mediaType,
      tmdb_id: id,
      age_rating: certification,
    })),
  };
}
