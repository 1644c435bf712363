import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import Svg, {
  Circle,
  Defs,
  G,
  Line,
  LinearGradient,
  Path,
  Stop,
  Text as SvgText,
} from 'react-native-svg';

import { useTranslation } from '@/i18n/useTranslation';
import { LeftToRight } from '@/platform/LeftToRight';
import { useAppWidth } from '@/platform/useAppWidth';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import type { EpisodeSelection } from './RatingCell';
import { epKey, type EpisodeRatingEntry, tierForRating } from './ratingRules';
import { CHART, type ChartPoint, episodeAt, layOutTimeline } from './timelineGeometry';

const SCALE_LABELS = [
  { text: '10', x: 0, y: 32 },
  { text: '7.5', x: 4, y: 114 },
  { text: '5', x: 8, y: 196 },
];

type Layout = ReturnType<typeof layOutTimeline>;

/** A line chart of every episode's rating. */
export function TimelineView({
  flat,
  selectedKey,
  onSelect,
}: EpisodeSelection & { flat: EpisodeRatingEntry[] }) {
  const { t } = useTranslation();
  const layout = layOutTimeline(flat, useAppWidth());
  return (
    <Card style={styles.card}>
      <Text variant="caption" color="gray" style={styles.hint}>
        {t('episodeRatings.timelineHint')}
      </Text>
      <Chart layout={layout} selectedKey={selectedKey} onSelect={onSelect} />
    </Card>
  );
}

function Chart({ layout, selectedKey, onSelect }: EpisodeSelection & { layout: Layout }) {
  const { t } = useTranslation();
  const selected = layout.points.find((point) => epKey(point.episode) === selectedKey);

  function selectTapped({ nativeEvent }: GestureResponderEvent) {
    const episode = episodeAt(layout.points, nativeEvent.locationX, nativeEvent.locationY);
    if (episode) onSelect(episode);
  }

  return (
    <LeftToRight>
      <Svg width={layout.width} height={CHART.height} aria-hidden>
        <Plot layout={layout} />
        {selected && <Dot point={selected} isSelected />}
      </Svg>
      {/* One touch target for all points: a series may have a thousand. */}
      <View
        accessible
        role="img"
        aria-label={t('episodeRatings.timelineAria')}
        onStartShouldSetResponder={() => true}
        onResponderRelease={selectTapped}
        style={StyleSheet.absoluteFill}
      />
    </LeftToRight>
  );
}

/** All that does not change with the selection. */
function Plot({ layout: { width, points, line, area, seasonStarts } }: { layout: Layout }) {
  const { colors } = useTheme();
  const font = { fill: colors.gray, fontFamily: 'sans-serif' };
  return (
    <G>
      <Defs>
        <LinearGradient id="areaFill" x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor={colors.primary} stopOpacity={0.22} />
          <Stop offset="1" stopColor={colors.primary} stopOpacity={0.02} />
        </LinearGradient>
      </Defs>
      {SCALE_LABELS.map(({ text, x, y }) => (
        <SvgText key={text} x={x} y={y} fontSize={10} fontWeight="600" {...font}>
          {text}
        </SvgText>
      ))}
      <Line
        x1={CHART.left}
        x2={width - CHART.right}
        y1={CHART.middle}
        y2={CHART.middle}
        stroke={colors.border}
        strokeDasharray="4 6"
      />
      {seasonStarts.map(({ episode, x, hasLabel }) => (
        <G key={episode.seasonNumber}>
          <Line x1={x} x2={x} y1={CHART.top} y2={CHART.baseline} stroke={colors.border} />
          {hasLabel && (
            <SvgText x={x + 4} y={20} fontSize={11} fontWeight="700" {...font}>
              {`S${episode.seasonNumber}`}
            </SvgText>
          )}
        </G>
      ))}
      {!!area && <Path d={area} fill="url(#areaFill)" />}
      {!!line && (
        <Path d={line} fill="none" stroke={colors.ink} strokeWidth={2} strokeLinejoin="round" />
      )}
      {points.map((point) => (
        <Dot key={epKey(point.episode)} point={point} />
      ))}
    </G>
  );
}

function Dot({
  point: { episode, x, y },
  isSelected,
}: {
  point: ChartPoint;
  isSelected?: boolean;
}) {
  const { colors } = useTheme();
  return (
    <Circle
      cx={x}
      cy={y}
      r={isSelected ? 7 : 5}
      fill={episode.rating === null ? colors.cardAlt : tierForRating(episode.rating).color}
      stroke={isSelected ? '#FFFFFF' : colors.bg}
      strokeWidth={isSelected ? 2 : 1.5}
    />
  );
}

const styles = StyleSheet.create({
  card: { padding: 0 },
  hint: { paddingHorizontal: spacing.md, paddingTop: spacing.md },
});
