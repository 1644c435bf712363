import { Linking } from 'react-native';

import { getTogetherAccessCache } from '@/core/account/togetherAccess';
import { type AppNavigation, copyTarget, type TabTarget } from '@/core/navigation';
import { NOTIFICATION_TYPES } from '@/core/notifications/deliveryRules';
import { numberOf, parsedRecordOf, recordOf, trimmedTextOrNull } from '@/core/values/jsonValues';
import { navigateToQuickFeedback } from '@/feedback/quick/navigateToQuickFeedback';

import {
  isFeedNotification,
  isFollowerNotification,
  isGroupNotification,
  isLinkNotification,
  isWatchFeedbackNotification,
  NOTIFICATION_TARGETS,
  type PushPayload,
  nonEmptyText,
  watchFeedbackItemFrom,
} from './pushPayload';

/** The app's navigation handle, or a screen's navigation object. */
type Navigation = AppNavigation & { isReady?: () => boolean };

/** Opens what a notification is about and says whether it did. The first matching rule decides. */
export function routeNotification(
  navigation: Navigation | null | undefined,
  data: PushPayload | null | undefined,
): boolean {
  if (!navigation || !data || navigation.isReady?.() === false) return false;
  const { type, target_screen: target } = data;
  if (isLinkNotification(data)) return openLink(data);
  if (isWatchFeedbackNotification(data)) return openQuickFeedback(data);
  if (
    target === NOTIFICATION_TARGETS.BADGES ||
    (!target && type === NOTIFICATION_TYPES.BADGE_UNLOCKED)
  ) {
    return openTab(navigation, { screen: 'Profile', params: { screen: 'Badges', initial: false } });
  }
  if (target === 'feedback' || type === 'feedback_reply') return openFeedback(navigation, data);
  if (target === NOTIFICATION_TARGETS.RECAP) return openRecap(navigation, data);
  if (isFollowerNotification(data)) return openFollower(navigation, data);
  if (isGroupNotification(data)) return openGroup(navigation, data);
  if (isFeedNotification(data)) return openFeed(navigation);
  if (target === 'goal_home' || type === NOTIFICATION_TYPES.GOAL_REMINDERS) {
    return openTabDetail(navigation, PROFILE_HOME, {
      screen: 'Profile',
      params: { screen: 'GoalHome', initial: false },
    });
  }
  return openTitle(navigation, data);
}

const PROFILE_HOME: TabTarget = { screen: 'Profile', params: { screen: 'ProfileHome', pop: true } };

function openTab(navigation: Navigation, target: TabTarget): true {
  navigation.navigate('Main', copyTarget(target), { pop: true });
  return true;
}

/** Returns a tab to its first screen and opens a page on top, so that Back leads there. */
function openTabDetail(navigation: Navigation, homeScreen: TabTarget, detail: TabTarget): true {
  // Two nested targets in one frame would replace each other.
  requestAnimationFrame(() => openTab(navigation, detail));
  return openTab(navigation, homeScreen);
}

/** A text field from the top level, else from the payload if that is a record. */
function fieldOf(data: PushPayload, name: keyof PushPayload): string | null {
  return nonEmptyText(data[name]) ?? nonEmptyText(recordOf(data.payload)[name]);
}

function openLink(data: PushPayload): boolean {
  const link = fieldOf(data, 'link');
  if (!link || !/^https?:\/\//i.test(link)) return false;
  Linking.openURL(link).catch(() => {});
  return true;
}

function openQuickFeedback(data: PushPayload): boolean {
  const item = watchFeedbackItemFrom(data);
  if (item) navigateToQuickFeedback(item);
  return !!item;
}

function openFeedback(navigation: Navigation, data: PushPayload): boolean {
  const feedbackId = fieldOf(data, 'feedback_id');
  if (!feedbackId) {
    return openTab(navigation, {
      screen: 'Profile',
      params: { screen: 'MyFeedback', initial: false },
    });
  }
  return openTabDetail(navigation, PROFILE_HOME, {
    screen: 'Profile',
    params: { screen: 'FeedbackThread', initial: false, params: { feedbackId, asAdmin: false } },
  });
}

function openRecap(navigation: Navigation, data: PushPayload): boolean {
  const kind = data.kind === 'year' || recordOf(data.payload).kind === 'year' ? 'year' : 'month';
  return openTab(navigation, {
    screen: 'Profile',
    params: { screen: 'Recap', initial: false, params: { kind, period: fieldOf(data, 'period') } },
  });
}

function openFollower(navigation: Navigation, data: PushPayload): boolean {
  const follower = { ...data, payload: parsedRecordOf(data.payload) };
  const username =
    trimmedTextOrNull(fieldOf(follower, 'username')) ??
    trimmedTextOrNull(data.body)?.match(/^@([\w.]+)$/)?.[1];
  if (!username) return false;
  const profile = {
    id: fieldOf(follower, 'follower_id'),
    username,
    displayName: fieldOf(follower, 'display_name') ?? username,
    avatarUrl: fieldOf(follower, 'avatar_url'),
  };
  navigation.navigate('PublicProfile', { username, profile });
  return true;
}

function openGroup(navigation: Navigation, data: PushPayload): boolean {
  const groupId = fieldOf(data, 'group_id');
  if (!groupId || getTogetherAccessCache() === false) return false;
  return openTab(navigation, {
    screen: 'Together',
    params: { screen: 'GroupDetail', initial: false, params: { groupId } },
  });
}

function openFeed(navigation: Navigation): boolean {
  if (getTogetherAccessCache() === false) return false;
  return openTab(navigation, {
    screen: 'Together',
    params: { screen: 'TogetherHome', pop: true, params: { initialTab: 'feed' } },
  });
}

function openTitle(navigation: Navigation, data: PushPayload): boolean {
  const id = numberOf(data.tmdb_id);
  const isMovie = data.target_screen === NOTIFICATION_TARGETS.MOVIE_DETAIL;
  if (!id || (!isMovie && data.target_screen !== NOTIFICATION_TARGETS.SHOW_DETAIL)) return false;
  const result = {
    id,
    media_type: isMovie || data.media_type === 'movie' ? 'movie' : 'tv',
    title: nonEmptyText(data.title) ?? undefined,
    poster_path: nonEmptyText(data.poster_path),
  } as const;
  return openTabDetail(
    navigation,
    isMovie
      ? { screen: 'Movies', params: { screen: 'MoviesHome', pop: true } }
      : { screen: 'Library', params: { screen: 'WatchlistHome', pop: true } },
    {
      screen: isMovie ? 'Movies' : 'Library',
      params: { screen: 'ShowDetail', initial: false, params: { result } },
    },
  );
}
