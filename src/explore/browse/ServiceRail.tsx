import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { ListRecord } from '@/lists/service/records';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useLineLimit } from '@/ui/largeText';
import { RailList } from '@/ui/list/Rail';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';
import { darkColors, radius, spacing } from '@/ui/theme/theme';

const TILE_SIZE = 88;

type Props = {
  title: string;
  lists: ListRecord[];
  /** A provider's picture fills its tile; a logo stands inside it in white. */
  variant: 'logo' | 'provider';
  onOpen: (list: ListRecord) => void;
};

/** A row of streaming services, networks or studios. */
export function ServiceRail({ title, lists, variant, onOpen }: Props) {
  const seen = useStaggerSeen();
  const lineLimit = useLineLimit();
  if (lists.length === 0) return null;
  return (
    <View>
      <SectionHeader title={title} />
      <RailList
        data={lists}
        keyExtractor={(list) => list.id}
        style={styles.rail}
        renderItem={({ item, index }) => (
          <StaggerItem id={item.id} index={index} seen={seen}>
            <PressableScale
              accessibilityRole="link"
              hitSlop={0}
              onPress={() => onOpen(item)}
              style={styles.item}
            >
              <Tile list={item} isFitted={variant === 'logo' || item.logoContain} />
              <Text variant="caption" align="center" numberOfLines={lineLimit}>
                {item.title}
              </Text>
            </PressableScale>
          </StaggerItem>
        )}
      />
    </View>
  );
}

function Tile({ list, isFitted }: { list: ListRecord; isFitted: boolean }) {
  const logo = posterUrl(list.logoPath, 'w185');
  const [initial = '?'] = [...list.title];
  return (
    <View style={styles.tile}>
      {!logo ? (
        <Text aria-hidden size={30} weight="800" color="#FFFFFF">
          {initial.toUpperCase()}
        </Text>
      ) : isFitted ? (
        <FrameImage source={logo} contentFit="contain" tintColor="#FFFFFF" style={styles.logo} />
      ) : (
        <FrameImage source={logo} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  rail: { marginHorizontal: -spacing.lg },
  item: { width: TILE_SIZE, gap: 6 },
  tile: {
    height: TILE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.lg,
    // Dark in both themes, for the white logos.
    backgroundColor: darkColors.cardAlt,
  },
  logo: { width: TILE_SIZE - 2 * spacing.md, height: TILE_SIZE - 2 * spacing.md },
});
