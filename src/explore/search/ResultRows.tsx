import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { hitName } from '@/catalog/tmdbSearch';
import type { RouteName } from '@/core/routes';
import type { RecentSearchEntry } from '@/explore/recentSearches';
import { hitSubtitle } from '@/explore/useOpenResult';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import type { PlanToggle } from '@/tracking/usePlanToggle';
import { PlanButton } from '@/ui/controls/PlanButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { useLineLimit } from '@/ui/largeText';
import { Avatar } from '@/ui/pictures/Avatar';
import { Poster } from '@/ui/pictures/Poster';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import type { SearchUser } from './globalSearch';

const POSTER = { width: 44, height: 62 };

type RowProps = {
  picture: ReactNode;
  title: string;
  subtitle: string;
  onPress: () => void;
  /** A control beside the row; it replaces the chevron. */
  button?: ReactNode;
};

function Row({ picture, title, subtitle, onPress, button }: RowProps) {
  return (
    <View style={styles.row}>
      <PressableScale
        accessibilityRole="link"
        hitSlop={0}
        onPress={onPress}
        outerStyle={styles.fill}
        style={[styles.row, styles.padded]}
      >
        {picture}
        <View style={styles.texts}>
          <Text size={14.5} weight="700" numberOfLines={useLineLimit()}>
            {title}
          </Text>
          {!!subtitle && (
            <Text
              variant="caption"
              size={12}
              color="gray"
              numberOfLines={1}
              latin={subtitle.startsWith('@')}
            >
              {subtitle}
            </Text>
          )}
        </View>
        {!button && <Icon name={CHEVRON_FORWARD} size={18} color="gray" />}
      </PressableScale>
      {button}
    </View>
  );
}

/** Stands in for a missing picture of a recent entry, by the screen that it opens. */
const RECENT_ICONS: Partial<Record<RouteName, IconName>> = {
  PersonDetail: 'person-outline',
  PublicProfile: 'person-outline',
  ListDetail: 'albums-outline',
  CollectionDetail: 'albums-outline',
  EntityDetail: 'business-outline',
};

function RowPoster({ path, icon }: { path: string | null | undefined; icon?: IconName }) {
  const fallback = icon && <Icon name={icon} size={22} color="gray" />;
  return <Poster uri={posterUrl(path)} {...POSTER} radius={8} fallback={fallback} />;
}

type ResultRowProps = {
  item: TmdbSearchResult;
  subtitle?: string;
  plan: PlanToggle;
  onPress: () => void;
};

/** A film or series with its Plan to Watch button, or a person. */
export function ResultRow({ item, subtitle, plan, onPress }: ResultRowProps) {
  const { t } = useTranslation();
  const title = hitName(item);
  const path = item.poster_path || item.profile_path;
  const row = { title, subtitle: subtitle ?? hitSubtitle(t, item), onPress };
  if (item.media_type === 'person') {
    return <Row {...row} picture={<Avatar uri={posterUrl(path)} size={POSTER.width} />} />;
  }

  const planned = {
    tmdbId: item.id,
    mediaType: item.media_type,
    title,
    posterPath: item.poster_path,
    releaseDate: item.release_date,
    firstAirDate: item.first_air_date,
  };
  return (
    <Row
      {...row}
      picture={<RowPoster path={path} />}
      button={
        <PlanButton
          added={plan.isTracked(planned)}
          adding={plan.isToggling(planned)}
          title={title}
          onPress={() => plan.toggle(planned)}
        />
      }
    />
  );
}

export function UserResultRow({ user, onPress }: { user: SearchUser; onPress: () => void }) {
  return (
    <Row
      picture={<Avatar uri={user.avatarUrl} size={POSTER.width} />}
      title={user.displayName}
      subtitle={`@${user.username}`}
      onPress={onPress}
    />
  );
}

export function RecentSearchRow(props: { entry: RecentSearchEntry; onPress: () => void }) {
  const { title, subtitle, posterPath, screen } = props.entry;
  const picture = <RowPoster path={posterPath} icon={RECENT_ICONS[screen]} />;
  return <Row picture={picture} title={title} subtitle={subtitle} onPress={props.onPress} />;
}

export function ResultRowSkeleton() {
  return (
    <View style={[styles.row, styles.padded]}>
      <Skeleton {...POSTER} borderRadius={8} />
      <View style={[styles.texts, styles.bars]}>
        <Skeleton width="65%" height={13} />
        <Skeleton width="40%" height={11} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  padded: { paddingVertical: 6 },
  fill: { flex: 1 },
  texts: { flex: 1, gap: 2 },
  bars: { gap: spacing.sm },
});
