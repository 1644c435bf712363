import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { ChevronCircle, usePosterCount } from '@/lists/ListRow';
import type { ListRecord } from '@/lists/service/records';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Card } from '@/ui/list/Card';
import { IconTile } from '@/ui/pictures/IconTile';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import {
  formatOfficialHubListCount,
  getOfficialHubsLocalized,
  type groupOfficialListsByHub,
  type OfficialHub,
} from './officialHubs';

type Props = {
  hub: OfficialHub;
  /** Undefined until they are known, which leaves their posters room. */
  lists: ListRecord[] | undefined;
  /** Undefined until it is known. */
  count: number | undefined;
  onPress: () => void;
};

/** The card of a group of lists, with a poster of each of its first three. */
export function OfficialHubCard({ hub, lists, count, onPress }: Props) {
  const { t } = useTranslation();
  const color = useTheme().colors[hub.colorKey];
  const styles = useStyles(getStyles);
  const posterCount = usePosterCount();
  const previewPosters = lists
    ? lists.flatMap((list) => list.coverPosterPaths.find(Boolean) ?? []).slice(0, posterCount)
    : Array.from({ length: posterCount }, () => null);
  return (
    <PressableScale accessibilityRole="button" hitSlop={0} onPress={onPress}>
      <Card style={styles.card}>
        <IconTile icon={hub.icon} tint={color} size={46} iconSize={22} />
        <View style={styles.body}>
          <Text size={14.5} weight="800" numberOfLines={2}>
            {hub.title}
          </Text>
          <Text size={11.5} color="gray">
            {hub.description}
          </Text>
          <View style={[styles.pill, { borderColor: withAlpha(color, 0.5) }]}>
            <Text size={10.5} weight="700" color={color}>
              {formatOfficialHubListCount(t, count)}
            </Text>
          </View>
        </View>
        {previewPosters.length > 0 && (
          <View style={styles.posters}>
            {previewPosters.map((path, index) => (
              <Poster
                key={index}
                uri={posterUrl(path, 'w185')}
                width={44}
                height={64}
                radius={8}
                fallback={lists ? undefined : null}
                style={[styles.poster, { zIndex: 3 - index }, index > 0 && styles.overlapping]}
              />
            ))}
          </View>
        )}
        <ChevronCircle color={color} />
      </Card>
    </PressableScale>
  );
}

type CardsProps = {
  /** Undefined until they are known. */
  groups: ReturnType<typeof groupOfficialListsByHub> | undefined;
};

/**
 * One card for each hub that has lists. Until they are known there is one for every hub, so that what
 * follows keeps its place.
 */
export function OfficialHubCards({ groups }: CardsProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return getOfficialHubsLocalized(t)
    .filter((hub) => groups?.[hub.key].length !== 0)
    .map((hub) => (
      <OfficialHubCard
        key={hub.key}
        hub={hub}
        lists={groups?.[hub.key]}
        count={groups?.[hub.key].length}
        onPress={() => navigation.navigate('OfficialCategory', { hubKey: hub.key })}
      />
    ));
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: spacing.md },
    body: { flex: 1, gap: 3 },
    pill: {
      alignSelf: 'flex-start',
      marginTop: 2,
      paddingHorizontal: spacing.sm,
      paddingVertical: 1,
      borderWidth: 1,
      borderRadius: radius.pill,
    },
    posters: { flexDirection: 'row' },
    poster: { borderWidth: 1, borderColor: colors.card },
    overlapping: { marginStart: -22 },
  });
