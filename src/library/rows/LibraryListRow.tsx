import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { epCode } from '@/catalog/episodeKeys';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';
import { Text } from '@/ui/Text';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { JOINER, RowFrame, RowLine } from './RowFrame';
import { pausedProgressLabel, seasonsLabel, yearsLabel } from './rowLabels';
import { deriveStatus, type LibraryStatusKey } from './rowStatus';
import { StatusBadge } from './StatusBadge';

/** "2019 - 2023  •  3 Seasons". */
export function yearsAndSeasons(t: Translate, row: ShowRow): string {
  return [yearsLabel(row), seasonsLabel(t, row)].filter(Boolean).join(JOINER);
}

/** A row's progress lines: what comes next, or what kind of series it is. */
function progressLines(
  { t, language }: { t: Translate; language: string },
  row: ShowRow,
  status: LibraryStatusKey,
): [meta: string | null, episodeName: string | null] {
  const code =
    epCode(row.up_next_season, row.up_next_episode) ?? epCode(row.next_season, row.next_episode);
  const storedName = row.up_next_episode_name || row.next_episode_name;
  const name = storedName && localizedEpisodeName(storedName, { language });
  if (status === 'paused') return [pausedProgressLabel(t, row), code && name];
  if (row.status === 'watching' && code) return [name ? code + JOINER + name : code, null];
  return [yearsAndSeasons(t, row), null];
}

type Props = {
  row: ShowRow;
  onOpen: (row: ShowRow) => void;
  now: Date;
  showsStatus?: boolean;
};

/** A row of All, Plan to Watch, Paused and Dropped. */
export const LibraryListRow = memo(function LibraryListRow({
  row,
  onOpen,
  now,
  showsStatus,
}: Props) {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const status = deriveStatus(t, row, now);
  const [meta, episodeName] = progressLines({ t, language }, row, status.key);
  return (
    <RowFrame row={row} onOpen={onOpen} badge={showsStatus && <StatusBadge status={status} />}>
      <RowLine strong>{meta}</RowLine>
      <RowLine>{episodeName}</RowLine>
      <RowLine>{status.sub}</RowLine>
      {row.status !== 'completed' && row.network && (
        <View style={styles.network}>
          <Text variant="caption" size={10.5} color="gray" numberOfLines={1}>
            {row.network}
          </Text>
        </View>
      )}
    </RowFrame>
  );
});

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    network: {
      maxWidth: '100%',
      paddingHorizontal: 7,
      paddingVertical: 1,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: 7,
    },
  });
