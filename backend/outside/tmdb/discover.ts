import { byPopularity, dateOf, type AnyTitle } from '../../demo/catalogue/lists.ts';

const SORTS: Record<string, (a: AnyTitle, b: AnyTitle) => number> = {
  'popularity.desc': byPopularity,
  'vote_average.desc': (a, b) => b.voteAverage - a.voteAverage,
  'primary_release_date.desc': (a, b) => dateOf(b).localeCompare(dateOf(a)),
  'first_air_date.desc': (a, b) => dateOf(b).localeCompare(dateOf(a)),
};

/** "1,2" asks for all of the ids, "1|2" for any of them. */
function fits(wanted: string | null, ids: number[]): boolean {
  if (!wanted) return true;
  const has = (id: string) => ids.includes(Number(id));
  return wanted.includes('|') ? wanted.split('|').some(has) : wanted.split(',').every(has);
}

/** The titles that pass every filter of the request, sorted as asked. */
export function discover(titles: AnyTitle[], query: URLSearchParams): AnyTitle[] {
  const dates = titles[0]?.mediaType === 'tv' ? 'first_air_date' : 'primary_release_date';
  const from = query.get(`${dates}.gte`);
  const to = query.get(`${dates}.lte`);
  const region = query.get('watch_region') ?? 'US';
  const services = query.get('with_watch_providers');
  const unwanted = query.get('without_genres')?.split(',').map(Number) ?? [];
  return titles
    .filter((title) => {
      const date = dateOf(title);
      const companies = title.mediaType === 'tv' ? title.networks : title.studios;
      const makers = query.get(title.mediaType === 'tv' ? 'with_networks' : 'with_companies');
      return (
        fits(query.get('with_genres'), title.genreIds) &&
        !title.genreIds.some((id) => unwanted.includes(id)) &&
        fits(services, region === 'US' ? title.providers : []) &&
        fits(
          makers,
          companies.map((company) => company.id),
        ) &&
        title.voteCount >= Number(query.get('vote_count.gte') ?? 0) &&
        (!from || date >= from) &&
        (!to || (date !== '' && date <= to))
      );
    })
    .toSorted(SORTS[query.get('sort_by') ?? ''] ?? byPopularity);
}
