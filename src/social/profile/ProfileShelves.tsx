import { useNavigation } from '@react-navigation/native';
import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Polygon, Stop } from 'react-native-svg';

import { timeAgoLabel } from '@/catalog/englishDateLabels';
import { posterUrl } from '@/catalog/images';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Rail } from '@/ui/list/Rail';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { Poster } from '@/ui/pictures/Poster';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import type { ProfileTitle, ScreenProfile } from './publicProfile';

const HEX_SIZE = 56;
const HEX_CORNERS = Array.from({ length: 6 }, (_, corner) => {
  const angle = ((60 * corner - 30) * Math.PI) / 180;
  return `${HEX_SIZE / 2 + 24 * Math.cos(angle)},${HEX_SIZE / 2 + 24 * Math.sin(angle)}`;
}).join(' ');

type RailProps = {
  heading: string;
  titles: ProfileTitle[];
  /** Adds each title's name and when it was watched. */
  captioned?: boolean;
};

export function TitleRail({ heading, titles, captioned }: RailProps) {
  const navigation = useNavigation();
  if (!titles.length) return null;
  return (
    <View>
      <SectionHeader title={heading} />
      <Rail gap={10} decelerationRate="fast" style={styles.rail}>
        {titles.map(({ id, title, media_type, poster_path, rating, watchedAt }) => (
          <PressableScale
            key={id}
            accessibilityRole="button"
            accessibilityLabel={captioned ? undefined : title}
            hitSlop={0}
            onPress={() =>
              navigation.navigate('ShowDetail', {
                item: { tmdb_id: id, media_type, title, poster_path },
              })
            }
            style={styles.title}
          >
            <Poster uri={posterUrl(poster_path, 'w342')} transition={200}>
              {!!rating && (
                <ImageBadge
                  icon="star"
                  label={`${Number.isInteger(rating) ? rating : rating.toFixed(1)}/10`}
                  corner="bottom-start"
                  inset={5}
                />
              )}
            </Poster>
            {captioned && (
              <Text size={12.5} weight="700" numberOfLines={2}>
                {title}
              </Text>
            )}
            {!!watchedAt && <WatchedAgo at={watchedAt} />}
          </PressableScale>
        ))}
      </Rail>
    </View>
  );
}

function WatchedAgo({ at }: { at: string }) {
  return (
    <Text latin variant="caption" color="gray" numberOfLines={1}>
      {timeAgoLabel(at, useMinuteSince(at))}
    </Text>
  );
}

export function BadgeGrid({ profile }: { profile: ScreenProfile }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const viewAll = {
    label: t('publicProfile.viewAll'),
    onPress: () =>
      navigation.navigate(
        'Main',
        { screen: 'Profile', params: { screen: 'Badges', initial: false } },
        { pop: true },
      ),
  };
  return (
    <View>
      <SectionHeader
        title={t('publicProfile.badges')}
        action={profile.isSelf ? viewAll : undefined}
      />
      <View style={styles.grid}>
        {profile.badges.map(({ id, icon, title }) => (
          <HexBadge key={id} icon={icon} title={title} />
        ))}
      </View>
    </View>
  );
}

function HexBadge({ icon, title }: { icon: IconName; title: string }) {
  const { primary } = useTheme().colors;
  const gradient = useId();
  return (
    <View style={styles.badge}>
      <View>
        <Svg width={HEX_SIZE} height={HEX_SIZE}>
          <Defs>
            <LinearGradient id={gradient} x1="0" y1="0" x2="1" y2="1">
              <Stop offset="0" stopColor={primary} stopOpacity={0.35} />
              <Stop offset="1" stopColor={primary} stopOpacity={0.08} />
            </LinearGradient>
          </Defs>
          <Polygon
            points={HEX_CORNERS}
            fill={`url(#${gradient})`}
            stroke={primary}
            strokeWidth={1.4}
            strokeOpacity={0.7}
          />
        </Svg>
        <View style={styles.centre}>
          <Icon name={icon} size={22} color="primary" />
        </View>
      </View>
      <Text variant="caption" align="center" numberOfLines={2}>
        {title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  rail: { marginHorizontal: -spacing.lg },
  title: { width: 104, gap: 3 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.md },
  badge: { width: '33.3%', alignItems: 'center', gap: spacing.xs, paddingHorizontal: spacing.xs },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
