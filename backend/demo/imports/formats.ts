import { strToU8, zipSync } from 'fflate';

import type { Catalogue } from '../catalogue/catalogue.ts';
import type { Film, Series } from '../catalogue/types.ts';

type Field = string | number | null;

export function csv(header: string, rows: Field[][]): string {
  const quoted = (field: Field) => {
    const text = String(field ?? '');
    return /[",\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
  };
  return [header, ...rows.map((row) => row.map(quoted).join(',')), ''].join('\n');
}

export function zip(files: Record<string, string>): Uint8Array {
  return zipSync(
    Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])),
  );
}

export function releaseYear(title: Film | Series): string {
  return (title.mediaType === 'tv' ? title.firstAirDate : (title.releaseDate ?? '')).slice(0, 4);
}

export function regularEpisodes(series: Series) {
  return series.seasons.filter((season) => season.number > 0).flatMap((season) => season.episodes);
}

/** The titles that the samples draw from: older ones, except those that only the community has. */
export function samplePool(catalogue: Catalogue) {
  return {
    films: catalogue.filmsOf('older').filter((film) => !film.mood),
    series: catalogue.seriesOf('older').filter((series) => !series.mood),
    placedFilms: (numbers: string) =>
      numbers.split(' ').map((number) => catalogue.byLabel(`F${number}`)),
    placedSeries: (numbers: string) =>
      numbers.split(' ').map((number) => catalogue.byLabel(`S${number}`)),
  };
}
