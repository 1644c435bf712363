/*
 * Looks up a source's text and colours in a fixed table and draws them as a small label.
 */
import { StyleSheet, View } from 'react-native';

import { Text } from '@/ui/Text';

/** The sources' own colours, the same in both themes. */
const BADGES = {
  imdb: { text: 'IMDb', background: '#F5C518', color: '#000' },
  tmdb: { text: 'TMDB', background: '#01B4E4', color: '#0D0D0D' },
  anilist: { text: 'AL', background: '#02A9FF', color: '#fff' },
  mdl: { text: 'MDL', background: '#015284', color: '#fff' },
  metacritic: { text: 'MC', background: '#54B04A', color: '#000' },
  letterboxd: { text: 'LB', background: '#00E054', color: '#000' },
};

/** The short name of a rating source on its colour. */
export function SourceBadge({ source }: { source: keyof typeof BADGES }) {
  // The prop's type is derived from the table's keys, so there is no fallback: a key without an
  // entry would throw here. A new source needs only a new entry.
  const { text, background, color } = BADGES[source];
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      <Text size={9} weight="900" color={color} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

/**
 * The fixed line height makes the badge 12 + 2 × 2 = 16 high at normal text size.
 */
const styles = StyleSheet.create({
  badge: { paddingHorizontal: 4, paddingVertical: 2, borderRadius: 4 },
  text: { lineHeight: 12 },
});
