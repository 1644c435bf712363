import { CommonActions, StackActions, useNavigation } from '@react-navigation/native';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { hitName } from '@/catalog/tmdbSearch';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import type { ListRecord } from '@/lists/service/records';

import {
  addRecentSearch,
  clearRecentSearches,
  getRecentSearches,
  type RecentSearchEntry,
} from './recentSearches';
import type { SearchUser } from './search/globalSearch';

type Entry = Omit<RecentSearchEntry, 'savedAt'>;

export type ResultOpener = ReturnType<typeof useOpenResult>;

const LIST_KINDS = {
  user: { prefix: 'list-user', screen: 'ListDetail', subtitle: 'myList' },
  official: { prefix: 'list-official', screen: 'ListDetail', subtitle: 'officialList' },
  collection: { prefix: 'collection', screen: 'CollectionDetail', subtitle: 'collection' },
  entity: { prefix: 'entity', screen: 'EntityDetail', subtitle: 'studio' },
} as const;

export function hitSubtitle(t: Translate, hit: TmdbSearchResult): string {
  if (hit.media_type === 'person') return hit.known_for_department || t('explore.subtitles.actor');
  return t(hit.media_type === 'movie' ? 'explore.subtitles.movie' : 'explore.subtitles.tvShow');
}

function titleEntry(t: Translate, hit: TmdbSearchResult): Entry {
  return {
    key: `title-${hit.media_type}-${hit.id}`,
    title: hitName(hit),
    posterPath: hit.poster_path ?? null,
    subtitle: hitSubtitle(t, hit),
    screen: 'ShowDetail',
    params: { result: hit },
  };
}

function personEntry(t: Translate, hit: TmdbSearchResult): Entry {
  const name = hit.name || hit.title || '';
  const profilePath = hit.profile_path || hit.poster_path || null;
  return {
    key: `person-${hit.id}`,
    title: name,
    posterPath: profilePath,
    subtitle: hitSubtitle(t, hit),
    screen: 'PersonDetail',
    params: { personId: hit.id, name, profilePath },
  };
}

function userEntry({ id, username, displayName, avatarUrl }: SearchUser): Entry {
  return {
    key: `user-${id}`,
    title: displayName,
    posterPath: null,
    subtitle: `@${username}`,
    screen: 'PublicProfile',
    params: { profile: { id, username, displayName, avatarUrl }, username },
  };
}

function listEntry(t: Translate, list: ListRecord): Entry {
  const { id, sourceType, category } = list;
  const { prefix, screen, subtitle } = LIST_KINDS[sourceType];
  const isService = sourceType === 'entity' && (category === 'streaming' || category === 'network');
  return {
    key: `${prefix}-${id}`,
    title: list.title,
    posterPath: list.coverPosterPaths[0] ?? null,
    subtitle: t(`explore.subtitles.${isService ? category : subtitle}`),
    screen,
    params: { listId: id, sourceType },
  };
}

/** Opens what Explore shows, and keeps the list of what was opened. */
export function useOpenResult() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const recent = useFocusLoad(getRecentSearches, { initial: [] });

  function recordRecent(entry: Entry) {
    void addRecentSearch(entry).then(recent.setData);
  }

  function open(entry: Entry) {
    recordRecent(entry);
    navigation.dispatch(CommonActions.navigate(entry.screen, entry.params));
  }

  return {
    recentEntries: recent.data,
    clearRecent: () => void clearRecentSearches().then(() => recent.setData([])),
    openRecent: open,
    openItem: (hit: TmdbSearchResult) => open(titleEntry(t, hit)),
    openPerson: (hit: TmdbSearchResult) => open(personEntry(t, hit)),
    /** A list of any source, a collection or an entity. */
    openList: (list: ListRecord) => open(listEntry(t, list)),
    openUser(user: SearchUser) {
      const entry = userEntry(user);
      recordRecent(entry);
      navigation.dispatch(StackActions.push(entry.screen, entry.params));
    },
  };
}
