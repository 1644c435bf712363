import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Poster } from '@/ui/pictures/Poster';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { PagedPool } from './usePagedPool';
import { useTileGrid } from './useTileGrid';

const MIN_TILE = 96;
const GAP = 10;

type TileContent = { name: string; imagePath: string | null; selected: boolean };

type Props<Entry> = {
  list: PagedPool<Entry>;
  describe: (entry: Entry) => TileContent & { key: string };
  onToggle: (entry: Entry) => void;
};

/** Posters or portraits to pick from, with a way to load more. */
export function PickGrid<Entry>({ list, describe, onToggle }: Props<Entry>) {
  const styles = useStyles(getStyles);
  const { tile, onLayout } = useTileGrid(MIN_TILE, GAP);
  return (
    <>
      {list.loading && <Spinner />}
      <View style={styles.grid} onLayout={onLayout}>
        {list.pool.map((entry) => {
          const { key, ...content } = describe(entry);
          return <Tile key={key} {...content} width={tile} onPress={() => onToggle(entry)} />;
        })}
      </View>
      {!list.loading && (
        <GridFooter
          exhausted={list.exhausted}
          loadingMore={list.loadingMore}
          onLoadMore={list.loadMore}
        />
      )}
    </>
  );
}

function Tile({
  name,
  imagePath,
  selected,
  width,
  onPress,
}: TileContent & { width: number | null; onPress: () => void }) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole="checkbox"
      accessibilityLabel={name}
      accessibilityState={{ checked: selected }}
      hitSlop={0}
      onPress={onPress}
      outerStyle={{ width: width ?? '30%' }}
      style={styles.tile}
    >
      <Poster
        uri={posterUrl(imagePath, 'w185')}
        fallback={<Icon name="image-outline" size={22} color="gray" />}
      >
        {selected && (
          <View style={styles.frame}>
            <View style={styles.check}>
              <Icon name="checkmark" size={15} color="onPrimary" />
            </View>
          </View>
        )}
      </Poster>
      <Text
        variant="caption"
        color={selected ? 'ink' : 'gray'}
        weight={selected ? '800' : '600'}
        align="center"
        numberOfLines={2}
      >
        {name}
      </Text>
    </PressableScale>
  );
}

type FooterProps = { exhausted: boolean; loadingMore: boolean; onLoadMore: () => void };

function GridFooter({ exhausted, loadingMore, onLoadMore }: FooterProps) {
  const { t } = useTranslation();
  if (exhausted)
    return (
      <Text color="gray" align="center">
        {t('taste.wizard.gridEnd')}
      </Text>
    );
  return (
    <Button
      variant="outline"
      pill
      label={t(loadingMore ? 'common.loading' : 'taste.wizard.loadMore')}
      disabled={loadingMore}
      onPress={onLoadMore}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: GAP },
    tile: { gap: 5 },
    frame: {
      ...StyleSheet.absoluteFill,
      alignItems: 'flex-end',
      justifyContent: 'flex-end',
      padding: 4,
      borderWidth: 2,
      borderColor: colors.primary,
      borderRadius: radius.sm,
    },
    check: {
      width: 22,
      height: 22,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 11,
      backgroundColor: colors.primary,
    },
  });
