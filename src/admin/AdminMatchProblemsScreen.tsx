/*
 * Shows admins two lists of titles without a TMDB match and lets them pick the right one for each.
 * Both lists load together once the admin check passes, and each entry becomes a row with its own
 * TMDB search. Picking a hit sends the entry's id and the hit's id to the admin-match-problems
 * function, and on success the entry is filtered out of the loaded data without a new load. Load
 * and save failures share one error line above the lists, while a search failure stays in its row.
 */
import { StyleSheet } from 'react-native';

import { searchTitles } from '@/catalog/tmdbSearch';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { listOf } from '@/core/values/jsonValues';
import { useAction } from '@/core/writing/useAction';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { AdminFrame, StatusLine, useAdminAccess, useErrorLine } from './AdminFrame';
import { callAdminFunction } from './callAdminFunction';
import { type Hit, HitRow, joinFacts, TitleSearchBar, useTitleSearch } from './TitleSearch';

/**
 * The title may be missing here; the row then shows the AniList id and starts with an empty
 * search.
 */
type SeasonalProblem = { anilist_id: number; title?: string | null };
type CinemascoreProblem = { cinemascore_id: string; title: string; year?: number; grade: string };
/**
 * Entries still waiting for a match. A resolved entry leaves its list, so the counts in the
 * headings follow the list lengths.
 */
type Problems = { seasonal: SeasonalProblem[]; cinemascore: CinemascoreProblem[] };

/**
 * Stands in until data arrives, so that both lists can be read without null checks. The lists
 * themselves are rendered only once problems.data is set, so these empty arrays never appear as
 * "No match problems".
 */
const NO_PROBLEMS: Problems = { seasonal: [], cinemascore: [] };

/**
 * The type parameter is only a claim about the response: the fields of the items are not checked
 * here.
 */
async function listProblems<Problem>(action: string): Promise<Problem[]> {
  const { items } = await callAdminFunction<{ items?: Problem[] }>('admin-match-problems', {
    action,
  });
  // The items field is optional in the response, so it passes through listOf before the screen
  // maps and counts it.
  return listOf<Problem>(items);
}

/**
 * Both requests run at the same time. If either fails, the whole load fails, so a count is never
 * shown for one list while the other is unknown.
 */
async function loadProblems(): Promise<Problems> {
  const [seasonal, cinemascore] = await Promise.all([
    listProblems<SeasonalProblem>('list_seasonal_unmatched'),
    listProblems<CinemascoreProblem>('list_cinemascore_unmatched'),
  ]);
  return { seasonal, cinemascore };
}

/**
 * The argument order matters: useAction hands the same arguments to keyOf and onSuccess, which
 * both rely on the id coming first. Any media type other than 'movie' is sent as 'tv'.
 */
const resolveSeasonal = (anilist_id: number, hit: Hit) =>
  callAdminFunction('admin-match-problems', {
    action: 'resolve_seasonal',
    anilist_id,
    tmdb_id: hit.id,
    media_type: hit.media_type === 'movie' ? 'movie' : 'tv',
  });

/**
 * Sends no media type, because the CINEMASCORE search offers movies only.
 */
const resolveCinemascore = (cinemascore_id: string, hit: Hit) =>
  callAdminFunction('admin-match-problems', {
    action: 'resolve_cinemascore',
    cinemascore_id,
    tmdb_id: hit.id,
  });

/**
 * The admin check comes first, since its result enables the load; the frame then uses both for its
 * spinner, lock and pull to refresh.
 */
export function AdminMatchProblemsScreen() {
  const access = useAdminAccess();
  const error = useErrorLine();
  // Stays disabled until the check has said yes, so a user who is not an admin does not request
  // the lists. A successful load also clears an older error text.
  const problems = useFocusLoad(loadProblems, {
    enabled: access.isAdmin,
    onLoad: error.clear,
    onError: error.showOr("Couldn't load match problems"),
  });
  const { seasonal, cinemascore } = problems.data ?? NO_PROBLEMS;

  // Shared by both actions. Failures use the toast as well as the line, because the row that was
  // pressed can be far below the line at the top.
  const saving = { optimistic: error.clear, onError: error.announceOr("Couldn't save this match") };
  const handleResolveSeasonal = useAction(resolveSeasonal, {
    ...saving,
    // Busy state is kept per entry, so saving one match disables only that row's search and hits.
    keyOf: (id) => id,
    // The updater filters the list it is given, not the one from this render, so two saves that
    // finish close together each remove their own entry. The other list is carried over unchanged.
    onSuccess: (_response, id) =>
      problems.setData((shown) => ({
        ...shown,
        seasonal: shown.seasonal.filter((entry) => entry.anilist_id !== id),
      })),
  });
  // Works like the seasonal action, but its ids are strings and it filters the other list. Keeping
  // the actions apart also keeps their busy keys apart.
  const handleResolveCinemascore = useAction(resolveCinemascore, {
    ...saving,
    keyOf: (id) => id,
    onSuccess: (_response, id) =>
      problems.setData((shown) => ({
        ...shown,
        cinemascore: shown.cinemascore.filter((entry) => entry.cinemascore_id !== id),
      })),
  });

  return (
    <AdminFrame title="Match problems" access={access} load={problems} toast={error.toast}>
      <Text color="gray">
        Titles that couldn’t be linked to TMDB automatically. Search and pick the correct match —
        seasonal for open / Plan to Watch, CinemaScore for letter grades on movie pages.
      </Text>
      <StatusLine text={error.text} color="danger" />

      {problems.data && (
        <>
          <Text
            variant="section"
            heading={2}
          >{`CinemaScore unmatched (${cinemascore.length})`}</Text>
          {cinemascore.map(({ cinemascore_id: id, title, year, grade }) => (
            <ProblemRow
              key={id}
              kind={CINEMASCORE}
              title={title}
              seed={title}
              facts={joinFacts(`CinemaScore #${id}`, year, `Grade ${grade}`, 'No TMDB match')}
              isSaving={handleResolveCinemascore.busyKeys.includes(id)}
              onPick={(hit) => handleResolveCinemascore.run(id, hit)}
            />
          ))}
          {cinemascore.length === 0 && <Text color="gray">No CinemaScore match problems.</Text>}

          <Text variant="section" heading={2}>{`Seasonal unmatched (${seasonal.length})`}</Text>
          {seasonal.map(({ anilist_id: id, title }) => (
            <ProblemRow
              key={id}
              kind={SEASONAL}
              title={title || `AniList #${id}`}
              seed={title}
              facts={`AniList #${id} · Seasonal · No TMDB match`}
              isSaving={handleResolveSeasonal.busyKeys.includes(id)}
              onPick={(hit) => handleResolveSeasonal.run(id, hit)}
            />
          ))}
          {seasonal.length === 0 && <Text color="gray">No seasonal match problems.</Text>}
          {seasonal.length + cinemascore.length === 0 && (
            <Text color="gray" align="center">
              No match problems right now.
            </Text>
          )}
        </>
      )}
    </AdminFrame>
  );
}

/**
 * The texts and search that set one kind of problem apart from the other. These constants stand
 * below the screen but are read only when it renders, after the module has been evaluated.
 */
const SEASONAL = {
  prompt: 'Search TMDB to match:',
  placeholder: 'Anime title',
  nothingFound: 'No titles found — try a shorter name.',
  find: searchTitles,
};

const CINEMASCORE: typeof SEASONAL = {
  prompt: 'Search TMDB movie to match:',
  placeholder: 'Movie title',
  nothingFound: 'No movies found — try a shorter name.',
  // Filters before useTitleSearch cuts the list to its limit. With 20 results of which the last 5
  // are movies, all 5 are shown; cutting to 8 first would lose them.
  find: async (text) => (await searchTitles(text)).filter((hit) => hit.media_type === 'movie'),
};

/**
 * A row knows nothing of the two backend actions; it reports the chosen hit, and the screen binds
 * the entry's id in onPick.
 */
type RowProps = {
  kind: typeof SEASONAL;
  title: string;
  /** The search text at first. */
  seed?: string | null;
  facts: string;
  isSaving: boolean;
  onPick: (hit: Hit) => void;
};

/**
 * Each row owns its search text and hits, and the entry id as key keeps them with the right entry
 * when another row disappears.
 */
function ProblemRow({ kind, title, seed, facts, isSaving, onPick }: RowProps) {
  // The seed is only the initial text, so later edits are not overwritten. A null or missing seed
  // becomes undefined here, which selects the hook's default of an empty text.
  const search = useTitleSearch(kind.find, seed?.trim());
  return (
    <Card style={styles.row}>
      <Text weight="800" numberOfLines={2}>
        {title}
      </Text>
      <Text variant="caption" color="gray">
        {facts}
      </Text>
      <TitleSearchBar
        search={search}
        label={kind.prompt}
        placeholder={kind.placeholder}
        disabled={isSaving}
      />
      <StatusLine text={search.error} color="danger" />
      {search.foundNothing && <Text color="gray">{kind.nothingFound}</Text>}
      {search.hits.map((hit) => (
        <HitRow
          key={`${hit.media_type}:${hit.id}`}
          hit={hit}
          disabled={isSaving}
          onPress={() => onPick(hit)}
        >
          {isSaving ? <Spinner /> : <Icon name="checkmark-circle-outline" color="primary" />}
        </HitRow>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({ row: { gap: spacing.sm } });
