import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PopcornSign, TomatoSign } from './AudienceSigns';
import type { RatingEntry } from './ratingEntries';

/** The sources' own colours, the same in both themes. */
const BADGES = {
  imdb: { text: 'IMDb', background: '#F5C518', color: '#000' },
  tmdb: { text: 'TMDB', background: '#01B4E4', color: '#0D0D0D' },
  anilist: { text: 'AL', background: '#02A9FF', color: '#fff' },
  mdl: { text: 'MDL', background: '#015284', color: '#fff' },
  metacritic: { text: 'MC', background: '#54B04A', color: '#000' },
  letterboxd: { text: 'LB', background: '#00E054', color: '#000' },
};

const ICONS = {
  metacritic: { source: require('../../../assets/ratings/metacritic-icon.png'), size: 18 },
  letterboxd: { source: require('../../../assets/ratings/letterboxd-icon.png'), size: 20 },
};

/** What stands left of a source's value; for CinemaScore the value itself in its seal. */
export function RatingLogo({ entry }: { entry: RatingEntry }) {
  const [isIconMissing, setIconMissing] = useState(false);
  const { key } = entry;
  if (key === 'cinemascore') return <GradeSeal grade={entry.value} />;
  if (key === 'rtCritic') return <TomatoSign />;
  if (key === 'rtAudience') return <PopcornSign />;
  if ((key === 'metacritic' || key === 'letterboxd') && !isIconMissing) {
    const { source, size } = ICONS[key];
    return (
      <Image
        source={source}
        style={{ width: size, height: size }}
        onError={() => setIconMissing(true)}
      />
    );
  }
  const { text, background, color } = BADGES[key];
  return (
    <View style={[styles.badge, { backgroundColor: background }]}>
      <Text style={[styles.badgeText, { color }]}>{text}</Text>
    </View>
  );
}

function GradeSeal({ grade }: { grade: string }) {
  return (
    <View style={styles.seal} accessible accessibilityLabel={`CinemaScore ${grade}`}>
      <View style={styles.sealRing}>
        <Text style={styles.grade}>{grade}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { paddingHorizontal: 4, paddingVertical: 2, borderRadius: 4 },
  badgeText: { fontSize: 9, lineHeight: 12, fontWeight: '900' },
  seal: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: '#000',
    borderRadius: 14,
    backgroundColor: '#E5B84E',
  },
  sealRing: {
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: '#000',
    borderRadius: 11,
  },
  grade: { fontSize: 11, lineHeight: 14, fontWeight: '900', color: '#000' },
});
