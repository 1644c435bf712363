import { View, type StyleProp, type ViewStyle, StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { layout } from '@/together/layout';
import type { GroupItem } from '@/together/service/groupRecords';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale, type ControlProps } from '@/ui/controls/PressableScale';
import { useTextWidth } from '@/ui/largeText';
import { RailList } from '@/ui/list/Rail';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

const POSTER_WIDTH = 64;

type Props = {
  items: GroupItem[];
  numbered?: boolean;
  onPress?: (item: GroupItem) => void;
  canRemove: (item: GroupItem) => boolean;
  onRemove: (item: GroupItem) => void;
};

/** A row of a group's titles. */
export function PosterStrip({ items, numbered, onPress, canRemove, onRemove }: Props) {
  const { colors } = useTheme();
  const width = useTextWidth(POSTER_WIDTH);

  function renderItem({ item, index }: { item: GroupItem; index: number }) {
    const tile = (
      <>
        <Poster uri={posterUrl(item.poster_path, 'w185')} width={width}>
          {numbered && (
            <View style={[styles.number, { backgroundColor: colors.primary }]}>
              <Text size={10.5} weight="800" color="onPrimary" align="center">
                {index + 1}
              </Text>
            </View>
          )}
        </Poster>
        <Text size={11} numberOfLines={2} style={styles.title}>
          {item.title}
        </Text>
      </>
    );
    return (
      <View style={{ width }}>
        {onPress ? (
          <PressableScale
            accessibilityRole="button"
            hitSlop={0}
            onPress={() => onPress(item)}
            onLongPress={() => onPress(item)}
          >
            {tile}
          </PressableScale>
        ) : (
          <View accessible>{tile}</View>
        )}
        {canRemove(item) && (
          // The touch area grows outwards: a tap on the poster must not remove the title.
          <RemoveItemButton
            item={item}
            onPress={() => onRemove(item)}
            hitSlop={{ top: 14, bottom: 6, left: 8, right: 8 }}
            style={styles.remove}
          />
        )}
      </View>
    );
  }

  return (
    <RailList
      data={items}
      keyExtractor={(item) => item.id}
      renderItem={renderItem}
      gap={spacing.sm}
      overhang={12}
      style={layout.bleed}
    />
  );
}

type RemoveProps = ControlProps & { item: GroupItem; style?: StyleProp<ViewStyle> };

export function RemoveItemButton({ item, ...button }: RemoveProps) {
  const { t } = useTranslation();
  const label = t('together.group.poll.create.removeOptionAria', { title: item.title ?? '' });
  return (
    <IconButton
      icon="close"
      label={label}
      size={22}
      iconSize={14}
      color="#FFFFFF"
      background="#000000B3"
      {...button}
    />
  );
}

const styles = StyleSheet.create({
  title: { marginTop: spacing.xs },
  number: {
    position: 'absolute',
    top: 4,
    start: 4,
    minWidth: 18,
    height: 18,
    justifyContent: 'center',
    borderRadius: 9,
  },
  remove: { position: 'absolute', top: 2, end: 2 },
});
