/*
 * Draws one community insight as a pressable card: a heading, a poster, the title and up to two
 * lines of figures. The texts come ready-made from the formatters in `timeline`, and a line is
 * left out when its formatter gives nothing. A press hands the item to the parent, so the card
 * knows nothing of navigation.
 */
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import {
  communityInsightDisplayTitle,
  type CommunityInsightItem,
  formatCommunityInsightRating,
  formatCommunityInsightStat,
  type InsightEntry,
} from './timeline';

/**
 * `onPress` gets the bare item, without section, emoji or label, since the item is enough to open
 * the title.
 */
type Props = { entry: InsightEntry; onPress: (item: CommunityInsightItem) => void };

export function FeedInsightCard({ entry: { sectionId, emoji, label, item }, onPress }: Props) {
  // The line depends on the section as well as the item, so the formatter needs both.
  const stat = formatCommunityInsightStat(sectionId, item);
  // That section's stat line has the average already.
  const rating = sectionId === 'community_favorite' ? null : formatCommunityInsightRating(item);
  // `!!stat` and `!!rating` turn an empty text into `false`; a bare string directly inside a
  // `View` is an error in React Native.
  return (
    <PressableScale
      accessibilityRole="button"
      hitSlop={0}
      onPress={() => onPress(item)}
      outerStyle={styles.place}
    >
      <Card style={styles.card}>
        <Text latin size={11} weight="800" color="gray" style={styles.heading}>
          {emoji ? `${emoji} ${label}` : label}
        </Text>
        <View style={styles.row}>
          <Poster
            uri={posterUrl(item.poster_path, 'w185')}
            width={44}
            radius={6}
            fallback={<Icon name="film-outline" size={16} color="gray" />}
          />
          <View style={styles.texts}>
            <Text latin size={14.5} weight="800" numberOfLines={1}>
              {communityInsightDisplayTitle(item)}
            </Text>
            {!!stat && (
              <Text latin size={12.5} color="gray" numberOfLines={1}>
                {stat}
              </Text>
            )}
            {!!rating && (
              <Text latin size={12.5} weight="700">
                {rating}
              </Text>
            )}
          </View>
          <View style={styles.chevron}>
            <Icon name={CHEVRON_FORWARD} size={15} />
          </View>
        </View>
      </Card>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  place: { marginVertical: spacing.sm },
  card: { gap: spacing.sm, padding: spacing.md },
  heading: { letterSpacing: 0.6, textTransform: 'uppercase' },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  chevron: { opacity: 0.45 },
});
