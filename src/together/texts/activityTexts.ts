import { twoDigits } from '@/core/values/twoDigits';
import type { StringDictionary, TextOptions, Translate } from '@/i18n/textKeys';
import type { GroupActivityEntry } from '@/together/service/activity';

import { localizedMemberName } from './groupTexts';

type Entry = Pick<GroupActivityEntry, 'activity_type'> & Partial<GroupActivityEntry>;
type ActivityText = keyof StringDictionary['together']['group']['activity'];

type SpoilerOptions = {
  spoilerProtection?: boolean;
  myUserId?: string | null;
  /** The group items that the viewer has watched. Without the set nothing is hidden. */
  watchedItemIds?: ReadonlySet<string> | null;
};

function localizedActivityLabel(t: Translate, entry: Entry): string {
  const name = localizedMemberName(t, entry.profile);
  const say = (text: ActivityText, values?: TextOptions) =>
    t(`together.group.activity.${text}`, { name, ...values });
  const {
    title,
    item_title,
    question,
    removed_name,
    status,
    rating,
    season_number,
    episode_number,
  } = entry.metadata ?? {};
  const aboutItem = (titled: ActivityText, untitled: ActivityText, values?: TextOptions) =>
    item_title ? say(titled, { ...values, title: item_title }) : say(untitled, values);

  switch (entry.activity_type) {
    case 'group_created':
      return say('groupCreated');
    case 'member_joined':
      return say('memberJoined');
    case 'member_left':
      return say('memberLeft');
    case 'member_removed':
      return say('memberRemoved', { removed: removed_name || say('aMember') });
    case 'join_requested':
      return say('joinRequested');
    case 'item_added':
      return say('itemAdded', { title: title || t('together.group.shared.aTitle') });
    case 'now_watching':
      return say('nowWatching', { title: title || t('together.group.shared.aTitle') });
    case 'poll_created':
      return question ? say('pollCreatedWithQuestion', { question }) : say('pollCreated');
    case 'poll_voted':
      return say('pollVoted');
    case 'poll_option_added':
      return say('pollOptionAdded', { title: title || say('anOption') });
    case 'poll_won':
      return title ? say('pollWon', { title }) : say('pollEnded');
    case 'poll_tied':
      return say('pollTied');
    case 'poll_closed':
      return say('pollClosed');
    case 'poll_expired':
      return say('pollExpired');
    case 'poll_extended':
      return say('pollExtended');
    case 'watch_night_created':
      return aboutItem('watchNightCreatedFor', 'watchNightCreated');
    case 'watch_night_started':
      return aboutItem('watchNightStartedFor', 'watchNightStarted');
    case 'watch_night_completed':
      return aboutItem('watchNightCompletedFor', 'watchNightCompleted');
    case 'watch_night_rsvp':
      if (status === 'in') return say('rsvpIn');
      if (status === 'maybe') return say('rsvpMaybe');
      return say(status === 'out' ? 'rsvpOut' : 'rsvpUpdated');
    case 'progress_watched':
      if (!(Number(season_number) > 0)) return say('markedWatched');
      return say('episodeWatched', {
        season: twoDigits(season_number ?? 0),
        episode: twoDigits(episode_number ?? 0),
      });
    case 'item_feedback':
      if (rating == null) return aboutItem('feedbackOn', 'feedbackShared');
      return aboutItem('ratedTitle', 'rated', { rating });
    default:
      return say('updated');
  }
}

function isProgressEntry({ activity_type: type, metadata }: Entry): boolean {
  if (type === 'now_watching') return metadata?.season_number != null;
  return type === 'progress_watched' || type === 'progress_unwatched';
}

/** The label, covered when it tells another member's progress on a title the viewer has not seen. */
export function localizedActivityDisplay(
  t: Translate,
  entry: Entry,
  { spoilerProtection = true, myUserId, watchedItemIds }: SpoilerOptions = {},
): { text: string; spoilerHidden: boolean; fullText: string } {
  const fullText = localizedActivityLabel(t, entry);
  const isOthers = Boolean(entry.user_id) && entry.user_id !== myUserId;
  const isUnseen = entry.entity_id ? watchedItemIds?.has(entry.entity_id) === false : false;
  const spoilerHidden = spoilerProtection && isProgressEntry(entry) && isOthers && isUnseen;
  const name = localizedMemberName(t, entry.profile);
  const text = spoilerHidden ? t('together.group.activity.progressHidden', { name }) : fullText;
  return { text, spoilerHidden, fullText };
}
