/*
 * Draws the rows of the discover lists: a member with a follow button, and an action that a member
 * took. The member card takes one of two shapes by `width`: a list row with the button beside the
 * name, or a rail card with the button at its foot. Pressing a row opens the member, apart from
 * the follow button and an action's poster that was given its own handler. The follow state comes
 * in through props, and the card keeps none of it.
 */
import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { timeAgoLabel } from '@/catalog/englishDateLabels';
import { posterUrl } from '@/catalog/images';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { useAction } from '@/core/writing/useAction';
import { leadingCode } from '@/i18n/leadingCode';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { memberName } from '@/social/feed/posts';
import { FollowButton } from '@/social/follows/FollowButton';
import { followUser } from '@/social/follows/follows';
import { openMember } from '@/social/openPages';
import { PressableCard } from '@/social/PressableCard';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Card } from '@/ui/list/Card';
import { Avatar } from '@/ui/pictures/Avatar';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import type { DiscoverActiveItem, DiscoverUser } from './discoverService';
import {
  localizedDiscoverActionLabel,
  localizedLevelLine,
  localizedMovieShowCounts,
} from './sections';

/**
 * A minimum, not a fixed height: a card whose content needs more grows past it. In a shorter card
 * `styles.last` moves the button down to the foot.
 */
export const RAIL_CARD_HEIGHT = 228;

type CardProps = {
  user: DiscoverUser;
  /**
   * While undefined, the card treats the member as not followed: the button gets the primary
   * border and a press sends the follow.
   */
  following: boolean | undefined;
  /** Makes it a rail's card of this width, instead of a row of a list. */
  width?: number;
};

/** A member to follow. It offers no unfollow. */
export function DiscoverUserCard({ user, following, width }: CardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const navigation = useNavigation();
  const follow = useAction(() => followUser(user.id), { tag: '[discover] follow failed:' });
  // Compared with undefined, not tested for truth, so a width of 0 still gives a rail card.
  const inRail = width !== undefined;
  const name = memberName(user, t('discover.member'));
  // At most three, and none when `posters` is missing. A rail card pads them to three slots: one
  // poster becomes [uri, undefined, undefined], and the empty slots, which have no fallback
  // picture, keep the strip the same size from card to card. A list row draws just the posters it
  // has and drops the strip when there are none.
  const posters = (user.posters ?? [])
    .slice(0, 3)
    .map((poster) => posterUrl(poster.poster_path, 'w185'));
  const open = () => openMember(navigation, user);
  // Stops at `following` when it is true, so a press on a followed member sends nothing.
  const onFollow = () => following || follow.run();
  // Built once because its place depends on the shape: beside the name but outside the link in a
  // row, last in the card in a rail.
  const button = (
    <FollowButton
      pill
      size="small"
      variant="outline"
      name={name}
      following={following}
      onPress={onFollow}
      style={[inRail && styles.last, !following && { borderColor: colors.primary }]}
    />
  );

  return (
    <PressableCard onPress={open} outerStyle={!inRail && styles.place}>
      <Card style={[styles.card, inRail && { width, minHeight: RAIL_CARD_HEIGHT }]}>
        <View style={styles.row}>
          <PressableScale
            accessibilityRole="link"
            scaleTo={1}
            hitSlop={0}
            onPress={open}
            outerStyle={styles.fill}
            style={styles.row}
          >
            <Avatar uri={user.avatar_url} size={inRail ? 36 : 48} />
            <View style={styles.fill}>
              <Text size={inRail ? 13.5 : 15} weight="800" numberOfLines={1}>
                {name}
              </Text>
              {!!user.username && (
                <Text
                  latin
                  variant="caption"
                  color="gray"
                  numberOfLines={1}
                >{`@${user.username}`}</Text>
              )}
              {!inRail && <LevelLine user={user} />}
            </View>
          </PressableScale>
          {!inRail && button}
        </View>
        <View style={styles.lines}>
          {inRail && <LevelLine user={user} />}
          {!!user.signal?.label && (
            <Text latin size={12} weight="800" color="primary" numberOfLines={1}>
              {user.signal.label}
            </Text>
          )}
          <Text variant="caption" color="gray" numberOfLines={1}>
            {localizedMovieShowCounts(t, user.movie_count, user.show_count)}
          </Text>
        </View>
        {(inRail || posters.length > 0) && (
          <View style={styles.posters}>
            {(inRail ? [posters[0], posters[1], posters[2]] : posters).map((uri, index) => (
              <Poster
                key={index}
                uri={uri}
                width={44}
                height={inRail ? 52 : 66}
                radius={6}
                fallback={null}
                style={inRail && styles.fill}
              />
            ))}
          </View>
        )}
        {inRail && button}
      </Card>
    </PressableCard>
  );
}

function LevelLine({ user }: { user: DiscoverUser }) {
  const { t } = useTranslation();
  return (
    <Text variant="caption" numberOfLines={1}>
      {localizedLevelLine(t, user.level, user.level_title)}
    </Text>
  );
}

/** Without `onPressTitle` the poster opens the member too. */
export function DiscoverActiveRow({
  item,
  onPressTitle,
}: {
  item: DiscoverActiveItem;
  onPressTitle?: () => void;
}) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const now = useMinuteSince(item.created_at);
  const name = memberName(item.user, t('discover.member'));
  const { rtl } = useI18nLayout();
  // `||` also replaces an empty title, which would end the sentence after the action.
  const title = item.title || t('discover.untitled');
  const open = () => openMember(navigation, item.user);
  // Name, action and title are nested in one text, so they wrap as a sentence. An empty subtitle
  // is filtered out before the join, which leaves the time alone with no leading dot. The poster
  // stands outside the link and is labelled by where it leads: the title with `onPressTitle`, the
  // member's name without.
  return (
    <View style={[styles.row, styles.active]}>
      <PressableScale
        accessibilityRole="link"
        onPress={open}
        outerStyle={styles.fill}
        style={styles.row}
      >
        <Avatar uri={item.user.avatar_url} size={36} />
        <View style={[styles.fill, styles.lines]}>
          <Text weight="800" numberOfLines={2}>
            {leadingCode(name, rtl)}
            <Text
              weight="500"
              color="gray"
            >{` ${localizedDiscoverActionLabel(t, item.action)} `}</Text>
            {title}
          </Text>
          <Text latin variant="caption" color="gray" numberOfLines={1}>
            {[item.subtitle, timeAgoLabel(item.created_at, now)].filter(Boolean).join(' · ')}
          </Text>
        </View>
      </PressableScale>
      {!!item.poster_path && (
        <PressableScale
          accessibilityRole="button"
          accessibilityLabel={onPressTitle ? title : name}
          hitSlop={4}
          onPress={onPressTitle ?? open}
        >
          <Poster uri={posterUrl(item.poster_path, 'w185')} width={36} radius={6} />
        </PressableScale>
      )}
    </View>
  );
}

/**
 * `fill` gives the text column the remaining width, so a long name is cut there and does not push
 * the button out. `last` takes up the spare height above the button with its auto margin.
 */
const styles = StyleSheet.create({
  place: { marginBottom: 10 },
  card: { gap: spacing.sm, padding: spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  fill: { flex: 1 },
  lines: { gap: 2 },
  posters: { flexDirection: 'row', gap: 6 },
  last: { marginTop: 'auto' },
  active: { minHeight: 66, paddingVertical: 6 },
});
