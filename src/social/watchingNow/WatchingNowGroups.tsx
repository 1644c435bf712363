import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { clippedWord } from '@/platform/clippedWord';
import {
  WATCHING_NOW_AVATAR_STACK_MAX,
  type WatchingNowGroup,
  type WatchingNowViewer,
} from '@/playback/watchingNow/watchingNow';
import { watchingNowViewerName } from '@/playback/watchingNow/watchingNowLabels';
import { FeedAvatar } from '@/social/FeedAvatar';
import { PressableCard } from '@/social/PressableCard';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useTextWidth } from '@/ui/largeText';
import { Avatar } from '@/ui/pictures/Avatar';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  localizedWatchingNowA11y,
  localizedWatchingNowMeta,
  localizedWatchingNowNames,
  localizedWatchingNowStatus,
  localizedWatchingNowTitle,
  localizedWatchingNowTogether,
} from './watchingNowTexts';

export type WatchingNowTaps = {
  onPressTitle: (group: WatchingNowGroup) => void;
  onPressUser: (viewer: WatchingNowViewer) => void;
};

type Props = WatchingNowTaps & { group: WatchingNowGroup; now: number };

const AVATAR_OVERLAP = 0.38;

function useGroupTexts(group: WatchingNowGroup, now: number) {
  const { t, language } = useTranslation();
  return {
    label: localizedWatchingNowA11y(t, group, now, language),
    names: localizedWatchingNowNames(t, group, language),
    title: localizedWatchingNowTitle(t, group.title),
    meta: localizedWatchingNowMeta(t, group, now, language),
    status: localizedWatchingNowStatus(t, group, language),
    together: localizedWatchingNowTogether(t, group, language),
  };
}

export function WatchingNowCard({ group, now, onPressTitle, onPressUser }: Props) {
  const styles = useStyles(getStyles);
  const texts = useGroupTexts(group, now);
  const width = useTextWidth(208);
  const open = () => onPressTitle(group);
  return (
    <PressableCard onPress={open} style={[styles.card, { width }]}>
      <View style={styles.line}>
        <AvatarStack viewers={group.viewers} size={30} onPressUser={onPressUser} />
        <Text size={12.5} weight="800" numberOfLines={1} style={styles.texts}>
          {clippedNames(texts.names)}
        </Text>
        {!!texts.together && <Pill text={String(group.watcherCount)} label={texts.together} />}
      </View>
      <PressableScale
        accessibilityRole="button"
        accessibilityHint={texts.label}
        hitSlop={0}
        onPress={open}
        style={styles.line}
      >
        <Poster uri={posterUrl(group.posterPath, 'w185')} width={38} height={56} radius={6} />
        <View style={styles.texts}>
          <Text weight="700" numberOfLines={1}>
            {texts.title}
          </Text>
          <Text variant="caption" color="gray" numberOfLines={1}>
            {texts.meta}
          </Text>
          <Status text={texts.status} />
        </View>
      </PressableScale>
    </PressableCard>
  );
}

/** A line of the sheet, or with `solo` the strip's only group. */
export function WatchingNowRow({
  group,
  now,
  solo,
  onPressTitle,
  onPressUser,
}: Props & { solo?: boolean }) {
  const styles = useStyles(getStyles);
  const texts = useGroupTexts(group, now);
  return (
    <View style={[styles.line, !solo && styles.divided]}>
      <AvatarStack viewers={group.viewers} size={34} onPressUser={onPressUser} />
      <PressableScale
        accessibilityRole="button"
        accessibilityHint={texts.label}
        onPress={() => onPressTitle(group)}
        outerStyle={styles.texts}
        style={styles.line}
      >
        <View style={styles.texts}>
          <Text weight="800" numberOfLines={1}>
            {clippedNames(texts.names)}
          </Text>
          <Text size={13} numberOfLines={1}>
            {texts.title}
          </Text>
          <Status text={texts.status} meta={texts.meta} />
        </View>
        {!!texts.together && <Pill text={String(group.watcherCount)} label={texts.together} />}
        {!!group.posterPath && (
          <Poster uri={posterUrl(group.posterPath, 'w185')} width={32} radius={5} />
        )}
      </PressableScale>
    </View>
  );
}

/** A name stands in an isolate where it may be Latin in a Persian line. */
function clippedNames(text: string) {
  // Where room is short, Chromium keeps only what comes first, be it an empty text.
  const parts = text.split(/(\u200F?\u2066.*?\u2069)/).filter(Boolean);
  return parts.map((part, index) =>
    part.endsWith('\u2069') ? (
      <Text key={index} style={clippedWord}>
        {part}
      </Text>
    ) : (
      part
    ),
  );
}

/** Where both don't fit, `meta` moves to a line of its own. */
function Status({ text, meta }: { text: string; meta?: string }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.status, !!meta && styles.wrapping]}>
      <LiveDot />
      <Text variant="caption" color="success" numberOfLines={1}>
        {text}
      </Text>
      {!!meta && (
        <Text variant="caption" color="gray" numberOfLines={1}>
          {`· ${meta}`}
        </Text>
      )}
    </View>
  );
}

function LiveDot() {
  return <View style={useStyles(getStyles).dot} />;
}

function WatchingAvatar({ uri, size }: { uri: string | null; size: number }) {
  return <FeedAvatar uri={uri} size={size} style={useStyles(getStyles).ring} />;
}

/** With a `label` it counts people and shows their glyph. */
export function Pill({ text, label }: { text: string; label?: string }) {
  const styles = useStyles(getStyles);
  return (
    <View {...(label && { role: 'img', 'aria-label': label })} style={styles.pill}>
      {!!label && <Icon name="people" size={11} color="onPrimary" />}
      <Text size={10.5} weight="800" color="onPrimary">
        {text}
      </Text>
    </View>
  );
}

type StackProps = Pick<Props, 'onPressUser'> & { viewers: WatchingNowViewer[]; size: number };

function AvatarStack({ viewers, size, onPressUser }: StackProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const overlap = { marginStart: -size * AVATAR_OVERLAP };
  const others = viewers.length - WATCHING_NOW_AVATAR_STACK_MAX;
  return (
    <View style={styles.stack}>
      {viewers.slice(0, WATCHING_NOW_AVATAR_STACK_MAX).map((viewer, index) => (
        <PressableScale
          key={viewer.sessionId}
          accessibilityRole="button"
          accessibilityLabel={t('watchingNow.openUser', { name: watchingNowViewerName(viewer) })}
          hitSlop={{ top: 7, bottom: 7 }}
          onPress={() => onPressUser(viewer)}
          outerStyle={index > 0 && overlap}
        >
          <WatchingAvatar uri={viewer.avatarUrl} size={size} />
        </PressableScale>
      ))}
      {others > 0 && (
        <Avatar
          uri={null}
          size={size}
          style={[styles.ring, overlap]}
          fallback={<Text latin size={10.5} weight="800">{`+${others}`}</Text>}
        />
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      gap: spacing.sm,
      padding: 10,
      borderRadius: radius.md,
      backgroundColor: colors.cardAlt,
    },
    line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    divided: {
      paddingVertical: 10,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
    },
    texts: { flex: 1, gap: 2 },
    status: { flexDirection: 'row', alignItems: 'center', columnGap: 5 },
    wrapping: { flexWrap: 'wrap' },
    dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.success },
    pill: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 3,
      paddingHorizontal: 6,
      paddingVertical: 2,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
    stack: { flexDirection: 'row' },
    ring: { borderWidth: 2, borderColor: colors.primary },
  });
