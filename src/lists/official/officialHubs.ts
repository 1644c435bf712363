import type { Translate } from '@/i18n/textKeys';
import type { ListRecord } from '@/lists/service/records';
import { NO_FIGURE } from '@/ui/formatCompact';
import type { IconName } from '@/ui/iconName';
import type { ThemePalette } from '@/ui/theme/theme';

type HubKey = 'genres' | 'streaming' | 'awards' | 'collections' | 'official';

export type OfficialHub<Key = string> = {
  key: Key;
  title: string;
  description: string;
  icon: IconName;
  colorKey: keyof ThemePalette;
};

/** In the order of their cards. The texts are English; see `localizeOfficialHub`. */
const OFFICIAL_HUBS: OfficialHub<HubKey>[] = [
  {
    key: 'genres',
    title: 'Genres',
    description: 'Action, Comedy, Thriller and more',
    icon: 'pricetag',
    colorKey: 'danger',
  },
  {
    key: 'streaming',
    title: 'Streaming',
    description: 'Best on Netflix, Disney+, Prime Video and more',
    icon: 'tv',
    colorKey: 'warning',
  },
  {
    key: 'awards',
    title: 'Awards & Rankings',
    description: 'Oscar, BAFTA, Emmy and more',
    icon: 'trophy',
    colorKey: 'primary',
  },
  {
    key: 'collections',
    title: 'Collections',
    description: 'All-time classics, hidden gems and more',
    icon: 'star',
    colorKey: 'accent',
  },
  {
    key: 'official',
    title: 'Official Lists',
    description: 'IMDb charts & official rankings',
    icon: 'checkmark-circle',
    colorKey: 'success',
  },
];

const GENRE_COLLECTIONS = ['best-documentaries', 'best-anime-series'];
const OFFICIAL_CHARTS = [
  'imdb-most-popular-movies',
  'imdb-most-popular-tv',
  'imdb-top-250-movies',
  'imdb-top-250-tv',
  'certified-fresh',
];

const COLLECTIONS_FILTERS = ['all', 'anime', 'kdrama'] as const;

export type CultureFilter = (typeof COLLECTIONS_FILTERS)[number];

export function hubOfOfficialList({
  category,
  slug,
}: Pick<ListRecord, 'category' | 'slug'>): HubKey {
  if (category === 'streaming' || category === 'awards') return category;
  if (category === 'genre' && !GENRE_COLLECTIONS.includes(slug ?? '')) return 'genres';
  if (category === 'charts' && OFFICIAL_CHARTS.includes(slug ?? '')) return 'official';
  return 'collections';
}

/** Every list lands in exactly one hub, in input order. */
export function groupOfficialListsByHub(lists: ListRecord[]) {
  const groups: Record<HubKey, ListRecord[]> = {
    genres: [],
    streaming: [],
    awards: [],
    collections: [],
    official: [],
  };
  for (const list of lists) groups[hubOfOfficialList(list)].push(list);
  return groups;
}

export function collectionsCultureOf({ slug }: Pick<ListRecord, 'slug'>): CultureFilter | null {
  if (slug === 'seasonal-anime' || slug === 'best-anime-series') return 'anime';
  return slug === 'popular-kdrama' ? 'kdrama' : null;
}

export function getOfficialHub(key: string | null | undefined) {
  return OFFICIAL_HUBS.find((hub) => hub.key === key) ?? null;
}

/** No screen calls this. @public */
export function isOfficialHubKey(key: string | null | undefined): key is HubKey {
  return getOfficialHub(key) !== null;
}

function localizeOfficialHub(t: Translate, hub: OfficialHub<HubKey>): OfficialHub<HubKey> {
  return {
    ...hub,
    title: t(`officialHub.hubs.${hub.key}.title`),
    description: t(`officialHub.hubs.${hub.key}.description`),
  };
}

export function getOfficialHubsLocalized(t: Translate) {
  return OFFICIAL_HUBS.map((hub) => localizeOfficialHub(t, hub));
}

export function getOfficialHubLocalized(t: Translate, key: string | null | undefined) {
  const hub = getOfficialHub(key);
  return hub && localizeOfficialHub(t, hub);
}

export function getCollectionsCultureFilters(t: Translate) {
  return COLLECTIONS_FILTERS.map((key) => ({ key, label: t(`officialHub.cultureFilters.${key}`) }));
}

export function formatOfficialHubListCount(t: Translate, count: number | undefined): string {
  return `${count ?? NO_FIGURE} ${t(count === 1 ? 'officialHub.list_one' : 'officialHub.list_other')}`;
}
