import { CommonActions, useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import type { RouteName } from '@/core/routes';
import { formatXp } from '@/gamification/xp/xpRules';
import type { StringDictionary } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { NO_FIGURE } from '@/ui/formatCompact';
import type { IconName } from '@/ui/iconName';
import { GroupedList, type GroupedListItem } from '@/ui/list/GroupedList';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import type { FollowedEntityCounts } from './profileStats';
import { type AccountActions, useAccountActions } from './useAccountActions';
import type { ProfileHub } from './useProfileHub';

type Texts = StringDictionary['profile'];
type Label = keyof Texts['rows'];
type Extras = Partial<GroupedListItem>;
type Groups = Partial<Record<keyof Texts['sections'], (GroupedListItem | false)[]>>;

const DANGER = { tint: 'danger', destructive: true };

const ADMIN_ROWS: [RouteName, key: string, IconName, Label][] = [
  ['AdminImport', 'admin_trailer_import', 'film-outline', 'trailerHubImport'],
  ['AdminPlatformStats', 'admin_platform_stats', 'stats-chart-outline', 'platformOverview'],
  ['AdminBroadcast', 'admin_broadcast', 'megaphone-outline', 'broadcastNotification'],
  ['AdminFeedback', 'admin_feedback', 'chatbubbles-outline', 'userFeedback'],
  ['AdminMatchProblems', 'admin_match_problems', 'git-compare-outline', 'matchProblems'],
  ['AdminEpisodeAir', 'admin_episode_air', 'calendar-outline', 'episodeAirDates'],
  [
    'AdminPerformanceDiagnostics',
    'admin_performance_diagnostics',
    'speedometer-outline',
    'performanceDiagnosticsEnable',
  ],
];

/** The rows by the title of their group; false stands for a row that is not shown. */
function useGroups(hub: ProfileHub, actions: AccountActions): Groups {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { mode, toggleTheme } = useTheme();
  const { library, watchTime, favorites, followed, progress, showsAi } = hub.data;

  function row(key: string, icon: IconName, label: Label, extras: Extras): GroupedListItem {
    return { key, icon, label: t(`profile.rows.${label}`), ...extras };
  }
  /** Opens its route without parameters. */
  function link(route: RouteName, key: string, icon: IconName, label: Label, extras?: Extras) {
    const onPress = () => navigation.dispatch(CommonActions.navigate(route));
    return row(key, icon, label, { onPress, ...extras });
  }
  const history = (filter: 'movie' | 'tv') => () =>
    navigation.navigate('Library', {
      screen: 'ActivityScreen',
      params: { filter },
      initial: false,
      pop: true,
    });
  const comingSoon = (title: string) => () => navigation.navigate('ComingSoon', { title });
  const favoritesRow = (key: string, label: Label, mediaType: 'movie' | 'tv', value?: number) =>
    row(key, 'heart-outline', label, {
      value: value ?? NO_FIGURE,
      onPress: () =>
        navigation.navigate('FavoriteTitles', { mediaType, title: t(`profile.rows.${label}`) }),
    });
  const followedRow = (kind: keyof FollowedEntityCounts, icon: IconName, label: Label) =>
    row(`following_${kind}`, icon, label, {
      value: followed?.[kind] ?? NO_FIGURE,
      onPress: () =>
        navigation.navigate('FollowedEntities', { kind, title: t(`profile.rows.${label}`) }),
    });

  return {
    myLibrary: [
      row('watchlist_movies', 'film-outline', 'watchlistMovies', {
        value: library?.watchlistMovies ?? NO_FIGURE,
        onPress: () =>
          navigation.navigate('Movies', { screen: 'MoviesHome', initial: false, pop: true }),
      }),
      row('watchlist_shows', 'tv-outline', 'watchlistShows', {
        value: library?.watchlistShows ?? NO_FIGURE,
        onPress: () =>
          navigation.navigate('Library', { screen: 'WatchlistHome', initial: false, pop: true }),
      }),
      row('history_movies', 'checkmark-circle-outline', 'historyMovies', {
        value: watchTime?.moviesWatched ?? NO_FIGURE,
        onPress: history('movie'),
      }),
      row('history_episodes', 'albums-outline', 'historyEpisodes', {
        value: watchTime?.totalEpisodesWatched ?? NO_FIGURE,
        onPress: history('tv'),
      }),
      link('MyVotes', 'ratings', 'star-outline', 'votes', { value: library?.ratings ?? NO_FIGURE }),
      row('reviews', 'chatbox-ellipses-outline', 'reviews', {
        value: library?.reviews ?? NO_FIGURE,
        onPress: comingSoon('Reviews'),
      }),
      link('MyComments', 'comments', 'chatbubble-outline', 'comments', {
        value: library?.comments ?? NO_FIGURE,
      }),
      link('ListsHome', 'lists', 'list-outline', 'lists', { value: library?.lists ?? NO_FIGURE }),
      link('PlaylistsHome', 'playlists', 'videocam-outline', 'playlists', {
        value: library?.playlists ?? NO_FIGURE,
      }),
    ],
    goals: [
      link('GoalHome', 'weekly_goal', 'flag-outline', 'goal'),
      link('GoalHistory', 'completed_goals', 'trophy-outline', 'completedGoals'),
    ],
    recap: [link('Recap', 'recap', 'calendar-outline', 'recap')],
    xp: [
      link('XpHistory', 'xp_history', 'flash-outline', 'xpHistory', {
        value: progress?.total_xp ? `${formatXp(progress.total_xp)} XP` : null,
      }),
    ],
    badges: [link('Badges', 'badges', 'ribbon-outline', 'badges')],
    favorites: [
      favoritesRow('fav_movies', 'favoriteMovies', 'movie', favorites?.movies),
      favoritesRow('fav_shows', 'favoriteShows', 'tv', favorites?.shows),
    ],
    following: [
      followedRow('actors', 'person-outline', 'actors'),
      followedRow('directors', 'videocam-outline', 'directors'),
      followedRow('studios', 'business-outline', 'studios'),
      followedRow('networks', 'play-circle-outline', 'streamingServices'),
    ],
    ai: [!!showsAi && link('MyTaste', 'my_taste', 'sparkles-outline', 'myTaste')],
    settings: [
      row('appearance', 'contrast-outline', 'appearance', {
        control: 'switch',
        switchValue: mode === 'dark',
        switchLabel: t('profile.appearance.darkAria'),
        onSwitchChange: toggleTheme,
      }),
      link('NotificationSettings', 'notifications', 'notifications-outline', 'notifications'),
      link('Preferences', 'preferences', 'options-outline', 'preferences'),
      link('MyFeedback', 'feedback', 'chatbubble-ellipses-outline', 'feedback'),
      hub.showsDiagnostics &&
        link(
          'PerformanceDiagnostics',
          'performance_diagnostics',
          'speedometer-outline',
          'performanceDiagnostics',
        ),
      link('Import', 'import', 'download-outline', 'importTvTime'),
      link('ImdbImport', 'import_imdb', 'film-outline', 'importImdb'),
      link('TraktImport', 'import_trakt', 'sync-circle-outline', 'importTrakt'),
      ...ADMIN_ROWS.map((entry) => hub.profile.is_admin && link(...entry)),
      row('export', 'share-outline', 'exportData', {
        onPress: comingSoon('Export Data'),
      }),
      row('reset_watching', 'refresh-outline', 'resetWatchingData', {
        onPress: actions.resetWatching,
      }),
      row('clear_history', 'trash-outline', 'clearWatchHistory', {
        ...DANGER,
        onPress: actions.clearWatchHistory,
      }),
      row('clear_library', 'albums-outline', 'clearLibrary', {
        ...DANGER,
        onPress: actions.clearLibrary,
      }),
    ],
  };
}

/** The groups of rows that lead to every other screen of the profile, and the sign-out. */
export function HubRows({ hub }: { hub: ProfileHub }) {
  const { t } = useTranslation();
  const actions = useAccountActions(hub.reload);
  const groups = useGroups(hub, actions);
  const signOut: GroupedListItem = {
    ...DANGER,
    key: 'sign_out',
    icon: 'log-out-outline',
    label: t('profile.rows.signOut'),
    control: 'none',
    onPress: actions.signOut,
  };

  return (
    <>
      {(Object.keys(groups) as (keyof Groups)[]).map((name) => {
        const items = groups[name]!.filter((item) => item !== false);
        const title = t(`profile.sections.${name}`);
        return items.length > 0 && <GroupedList key={name} title={title} items={items} />;
      })}
      {actions.isBusy && (
        <View style={styles.busy}>
          <Spinner />
          {actions.progress && (
            <Text color="gray" latin>{`${actions.progress.done}/${actions.progress.total}`}</Text>
          )}
        </View>
      )}
      <GroupedList items={[signOut]} />
    </>
  );
}

const styles = StyleSheet.create({
  busy: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.sm },
});
