import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';

import { FrameImage } from '@/ui/pictures/FrameImage';
import { SourceBadge } from '@/ui/pictures/SourceBadge';
import { Text } from '@/ui/Text';

import type { RatingEntry } from './ratingEntries';

const ICONS = {
  metacritic: { source: require('../../../assets/ratings/metacritic-icon.png'), size: 18 },
  letterboxd: { source: require('../../../assets/ratings/letterboxd-icon.png'), size: 20 },
};

/** The logo before a source's value; for CinemaScore the value itself in its seal. */
export function RatingLogo({ entry }: { entry: RatingEntry }) {
  const [isIconMissing, setIconMissing] = useState(false);
  const { key } = entry;
  if (key === 'cinemascore') return <GradeSeal grade={entry.value} />;
  if (key === 'rtCritic') return <TomatoIcon />;
  if (key === 'rtAudience') return <PopcornIcon />;
  if ((key === 'metacritic' || key === 'letterboxd') && !isIconMissing) {
    const { source, size } = ICONS[key];
    return (
      <FrameImage
        transition={0}
        source={source}
        style={{ width: size, height: size }}
        onError={() => setIconMissing(true)}
      />
    );
  }
  return <SourceBadge source={key} />;
}

function GradeSeal({ grade }: { grade: string }) {
  return (
    <View style={styles.seal} accessibilityRole="image" accessibilityLabel={`CinemaScore ${grade}`}>
      <View style={styles.sealRing}>
        <Text size={11} weight="900" color="#000" style={styles.grade}>
          {grade}
        </Text>
      </View>
    </View>
  );
}

const SIZE = 18;

/** The critics' tomato. An SVG, because not every browser has an emoji font. */
function TomatoIcon() {
  return (
    <Svg width={SIZE} height={SIZE} viewBox="0 0 24 24">
      <Path
        d="M12 6.2c5.6-1.7 10.2 1.6 10.2 7 0 5.3-4.4 9.3-10.2 9.3S1.8 18.5 1.8 13.2c0-5.4 4.6-8.7 10.2-7z"
        fill="#F4402F"
      />
      <Path
        d="M12.4 1.2l.8 3.6 4.6-1.5-2.3 3.3 3.4 2.1-4.3-.3L12 11.6 9.6 8.4l-4.4.3L8.6 6.6 6.3 3.5l4.5 1.3.3-3.3z"
        fill="#37A748"
      />
    </Svg>
  );
}

/** The audience's popcorn. */
function PopcornIcon() {
  return (
    <Svg width={SIZE} height={SIZE} viewBox="0 0 24 24">
      <Circle cx="7" cy="7.2" r="3.7" fill="#FFE9A8" />
      <Circle cx="17" cy="7.2" r="3.7" fill="#FFE9A8" />
      <Circle cx="12" cy="5" r="4" fill="#FFD766" />
      <Path d="M3.2 9h17.6l-2.3 13.5h-13z" fill="#FFFFFF" />
      <Path
        d="M3.2 9h4.2l1.2 13.5H5.5zM10.2 9h3.6l-.4 13.5h-2.8zM16.6 9h4.2l-2.3 13.5h-3.1z"
        fill="#E5394A"
      />
    </Svg>
  );
}

const styles = StyleSheet.create({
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
  grade: { lineHeight: 14 },
});
