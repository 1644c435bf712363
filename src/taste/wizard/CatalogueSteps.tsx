/*
 * Two wizard steps in which the member picks titles and people from a searchable, paged catalogue.
 * In both, the tab and the search text decide what `usePagedPool` loads, `PickGrid` shows it, and
 * a tap toggles the entry in the shared selection. Adding an entry also asks for similar ones,
 * which go to the same list; removing one doesn't. The selection belongs to the parent, and only
 * the tab and the search text are kept here.
 */
import { useState } from 'react';
import { View } from 'react-native';

import type { MediaType } from '@/core/backend/database';
import { useTranslation } from '@/i18n/useTranslation';
import { getStyles } from '@/taste/styles';
import { Chip } from '@/ui/controls/Chip';
import { SearchField } from '@/ui/controls/SearchField';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { useLineLimit } from '@/ui/largeText';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { useStyles } from '@/ui/theme/useStyles';

import {
  fetchActorPage,
  fetchDirectorPage,
  fetchSimilarPeople,
  fetchSimilarTitles,
  fetchTitlePage,
} from './catalogue';
import { PickGrid } from './PickGrid';
import {
  personKey,
  type PersonPick,
  pickKey,
  type SelectionProps,
  type TitlePick,
} from './selection';
import { usePagedPool } from './usePagedPool';

/**
 * The tab filters only the grid. Picked movies and shows sit together in `selection.titles`, so
 * `SeenItList` shows both kinds on either tab, as soon as there is one pick.
 */
export function TitleStep({ selection, setSelection }: SelectionProps) {
  const { t } = useTranslation();
  const [tab, setTab] = useState<MediaType>('movie');
  const [query, setQuery] = useState('');
  // The fetcher closes over `tab` and `query`, and both are passed as options as well. Something
  // new that the fetcher depends on belongs in both places.
  const list = usePagedPool<TitlePick>((page) => fetchTitlePage(tab, query, page), {
    tab,
    query,
    keyOf: pickKey,
  });
  // Built anew on each render from the selection, so within a tap handler it still describes the
  // state before the tap.
  const selected = new Set(selection.titles.map(pickKey));

  // Removing a title also discards its `watched` answer. Picking it again puts it at the end of
  // the list.
  function toggleTitle(entry: TitlePick) {
    const key = pickKey(entry);
    const added = selected.has(key) ? [] : [entry];
    // Works on the current selection rather than the rendered one. The key is filtered out before
    // the entry is added, so two quick taps can't leave the title in twice.
    setSelection((current) => ({
      ...current,
      titles: [...current.titles.filter((pick) => pickKey(pick) !== key), ...added],
    }));
    // `selected` doesn't contain the new key yet, so it is added to the set by hand. The promise
    // isn't awaited, and the pick counts without it.
    if (added.length)
      void list.showSimilar(entry, fetchSimilarTitles(entry, new Set([...selected, key])));
  }

  return (
    <>
      <SegmentedBar
        variant="track"
        segments={[
          { key: 'movie', label: t('taste.wizard.movies') },
          { key: 'tv', label: t('taste.wizard.shows') },
        ]}
        value={tab}
        onChange={setTab}
      />
      <SearchField
        value={query}
        onChangeText={setQuery}
        placeholder={t('taste.wizard.searchTitle')}
      />
      {selected.size > 0 && <SeenItList selection={selection} setSelection={setSelection} />}
      <PickGrid
        list={list}
        describe={(entry) => ({
          key: pickKey(entry),
          name: entry.title,
          imagePath: entry.posterPath,
          selected: selected.has(pickKey(entry)),
        })}
        onToggle={toggleTitle}
      />
    </>
  );
}

/**
 * Asks for each picked title whether the member has seen it. `watched` has three states: true,
 * false and not answered.
 */
function SeenItList({ selection, setSelection }: SelectionProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const lineLimit = useLineLimit();
  // Changes one title in place, so the rows keep their order. If the title has been removed
  // meanwhile, nothing matches and the list stays as it is.
  const answer = (key: string, watched: boolean) =>
    setSelection((current) => ({
      ...current,
      titles: current.titles.map((pick) => (pickKey(pick) === key ? { ...pick, watched } : pick)),
    }));
  // The strict comparison leaves both chips unselected while `watched` is undefined. A double
  // negation would show 'not yet' for a question that is still open and holds up finishing the
  // wizard.
  return (
    <Card style={styles.block}>
      <Text variant="caption" color="gray">
        {t('taste.wizard.seenItLabel')}
      </Text>
      {selection.titles.map((pick) => (
        <View
          key={pickKey(pick)}
          style={styles.row}
          accessibilityRole="radiogroup"
          accessibilityLabel={pick.title}
        >
          <Text weight="700" numberOfLines={lineLimit} style={styles.fill}>
            {pick.title}
          </Text>
          {[true, false].map((watched) => (
            <Chip
              key={String(watched)}
              accessibilityRole="radio"
              accessibilityHint={pick.title}
              label={t(watched ? 'taste.wizard.seenIt' : 'taste.wizard.notYet')}
              height={34}
              variant={watched ? 'solid' : 'outlined'}
              selected={pick.watched === watched}
              onPress={() => answer(pickKey(pick), watched)}
            />
          ))}
        </View>
      ))}
    </Card>
  );
}

/**
 * Works like `TitleStep`, but both tabs feed one list, `selection.people`, in which the role tells
 * actors and directors apart.
 */
export function PeopleStep({ selection, setSelection }: SelectionProps) {
  const { t } = useTranslation();
  const [tab, setTab] = useState<'actor' | 'director'>('actor');
  const [query, setQuery] = useState('');
  const isDirectors = tab === 'director';
  // Only the fetcher changes with the tab; paging and similar people run through the same pool.
  const fetchPage = isDirectors ? fetchDirectorPage : fetchActorPage;
  const list = usePagedPool((page) => fetchPage(query, page), { tab, query, keyOf: personKey });
  // A person is matched by `tmdbId` alone, whatever the role. Someone picked as an actor is
  // therefore also marked under directors, and a tap there removes them.
  const selected = new Set(selection.people.map(({ tmdbId }) => tmdbId));

  function togglePerson(entry: PersonPick) {
    const id = entry.tmdbId;
    // On the directors tab the role is set to 'director', which is what the report sorts by. On
    // the actors tab the entry keeps the role it came with.
    const added = selected.has(id) ? [] : [{ ...entry, role: isDirectors ? tab : entry.role }];
    setSelection((current) => ({
      ...current,
      people: [...current.people.filter(({ tmdbId }) => tmdbId !== id), ...added],
    }));
    // The new person isn't in `selected` yet, but the id goes along as an argument of its own.
    if (added.length) void list.showSimilar(entry, fetchSimilarPeople(id, selected));
  }

  return (
    <>
      <SegmentedBar
        variant="track"
        segments={[
          { key: 'actor', label: t('taste.wizard.actors') },
          { key: 'director', label: t('taste.wizard.directors') },
        ]}
        value={tab}
        onChange={setTab}
      />
      <SearchField
        value={query}
        onChangeText={setQuery}
        placeholder={t(isDirectors ? 'taste.wizard.searchDirector' : 'taste.wizard.searchActor')}
      />
      <PickGrid
        list={list}
        describe={(entry) => ({
          key: personKey(entry),
          name: entry.name,
          imagePath: entry.profilePath,
          selected: selected.has(entry.tmdbId),
        })}
        onToggle={togglePerson}
      />
    </>
  );
}
