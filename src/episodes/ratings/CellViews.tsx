import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Card } from '@/ui/list/Card';
import { Rail } from '@/ui/list/Rail';
import { useInSteps } from '@/ui/list/useInSteps';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { GRID_CELL, RatingCell, type EpisodeSelection } from './RatingCell';
import {
  epKey,
  type EpisodeRatingEntry,
  type EpisodeRatingsPayload,
  formatEpisodeRating,
} from './ratingRules';

const CELLS_PER_STEP = 80;
const CELL_MARGIN = 3;
const COLUMN_WIDTH = GRID_CELL.width + 2 * CELL_MARGIN;

type Props = EpisodeSelection & { payload: EpisodeRatingsPayload };

type GridRow = { number: number; cells: { episode: EpisodeRatingEntry; column: number }[] };

/** A row for every episode number that some season has. */
function gridRows({ seasons }: EpisodeRatingsPayload): GridRow[] {
  const rows = new Map<number, GridRow>();
  seasons.forEach(({ episodes }, column) => {
    for (const episode of episodes) {
      const number = episode.episodeNumber;
      const row = rows.get(number) ?? { number, cells: [] };
      row.cells.push({ episode, column });
      rows.set(number, row);
    }
  });
  return [...rows.values()].sort((one, other) => one.number - other.number);
}

/** Seasons across, episode numbers down. */
export function GridView({ payload, selectedKey, onSelect }: Props) {
  const rows = gridRows(payload);
  const labelWidth = rows.some((row) => row.number > 99) ? 40 : 28;
  const rowsPerStep = Math.ceil((CELLS_PER_STEP * rows.length) / (payload.episodeCount || 1));
  const shown = useInSteps(rows, rowsPerStep);
  return (
    <Rail style={styles.grid}>
      <View>
        {/* Each cell names its season and episode. */}
        <View aria-hidden style={[styles.header, { paddingStart: labelWidth }]}>
          {payload.seasons.map(({ seasonNumber }) => (
            <Text
              key={seasonNumber}
              variant="caption"
              color="gray"
              align="center"
              style={styles.column}
            >
              {`S${seasonNumber}`}
            </Text>
          ))}
        </View>
        {shown.map(({ number, cells }) => (
          <View key={number} style={styles.row}>
            <Text aria-hidden variant="caption" color="gray" style={{ width: labelWidth }}>
              {`E${number}`}
            </Text>
            {cells.map(({ episode, column }) => (
              // Placed by its column, so that the gaps of a sparse grid cost no views.
              <View
                key={column}
                style={[styles.place, { start: labelWidth + column * COLUMN_WIDTH + CELL_MARGIN }]}
              >
                <RatingCell
                  episode={episode}
                  isSelected={epKey(episode) === selectedKey}
                  onSelect={onSelect}
                />
              </View>
            ))}
          </View>
        ))}
      </View>
    </Rail>
  );
}

/** A card for each season, with its average. */
export function WrappedView({ payload: { flat, seasons }, selectedKey, onSelect }: Props) {
  const { t } = useTranslation();
  const mounted = useInSteps(flat, CELLS_PER_STEP);
  const lastSeason = flat[mounted.length]?.seasonNumber ?? Infinity;
  return seasons
    .filter((season) => season.seasonNumber <= lastSeason)
    .map(({ seasonNumber, average }) => (
      <Card key={seasonNumber} style={styles.season}>
        <Text variant="section" heading={3}>
          {t('episodeRatings.season', { number: seasonNumber })}
          {average !== null && (
            <Text size={13} weight="600" color="gray">
              {`  ${t('episodeRatings.seasonAvg', { avg: formatEpisodeRating(average) })}`}
            </Text>
          )}
        </Text>
        <View style={styles.episodes}>
          {mounted
            .filter((episode) => episode.seasonNumber === seasonNumber)
            .map((episode) => (
              <RatingCell
                key={episode.episodeNumber}
                compact
                episode={episode}
                isSelected={epKey(episode) === selectedKey}
                onSelect={onSelect}
              />
            ))}
        </View>
      </Card>
    ));
}

const styles = StyleSheet.create({
  grid: { marginHorizontal: -spacing.lg },
  header: { flexDirection: 'row', paddingBottom: spacing.xs },
  column: { width: COLUMN_WIDTH },
  row: { height: 44, justifyContent: 'center' },
  place: { position: 'absolute', top: 4 },
  season: { gap: spacing.md, padding: spacing.md },
  episodes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
