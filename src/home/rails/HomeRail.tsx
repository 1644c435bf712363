import { type ReactElement, type ReactNode, useCallback, useState } from 'react';
import { StyleSheet, View, type ViewToken } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/Button';
import { Card } from '@/ui/Card';
import { RailList } from '@/ui/Rail';
import { SectionHeader } from '@/ui/SectionHeader';
import { StaggerItem } from '@/ui/StaggerItem';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useStaggerSeen } from '@/ui/useStaggerEntrance';
import { useStyles } from '@/ui/useStyles';

const HALF_VISIBLE = { itemVisiblePercentThreshold: 50 };

type HeaderProps = { title: string; subtitle?: string; onSeeAll?: () => void };

export function HomeSectionHeader({ title, subtitle, onSeeAll }: HeaderProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <SectionHeader title={title} subtitle={subtitle} style={styles.header} titleStyle={styles.title}>
      {onSeeAll && (
        <Button
          variant="link"
          size="small"
          color="gray"
          label={t('home.seeAll')}
          accessibilityLabel={`${t('home.seeAll')}, ${title}`}
          onPress={onSeeAll}
          style={styles.action}
        />
      )}
    </SectionHeader>
  );
}

/** A card whose rail runs from edge to edge. */
export function HomeSection({ children, ...header }: HeaderProps & { children: ReactNode }) {
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.card}>
      <HomeSectionHeader {...header} />
      {children}
    </Card>
  );
}

type RailProps<Item> = {
  items: Item[];
  keyOf: (item: Item) => string;
  renderCard: (item: Item, index: number) => ReactElement;
  /** The cards' width, for a rail that snaps to each card and shows page dots. */
  pageWidth?: number;
};

export function HomeRail<Item>({ items, keyOf, renderCard, pageWidth }: RailProps<Item>) {
  const styles = useStyles(getStyles);
  const seen = useStaggerSeen();
  const [page, setPage] = useState(0);
  // A list refuses a new listener. Unlike scroll offsets, this reads the same from right to left.
  const trackPage = useCallback(({ viewableItems }: { viewableItems: ViewToken[] }) => {
    setPage((shown) => viewableItems[0]?.index ?? shown);
  }, []);

  return (
    <>
      <RailList
        data={items}
        keyExtractor={keyOf}
        initialNumToRender={6}
        windowSize={5}
        nestedScrollEnabled
        directionalLockEnabled
        {...(pageWidth && {
          snapToInterval: pageWidth + spacing.md,
          decelerationRate: 'fast' as const,
          viewabilityConfig: HALF_VISIBLE,
          onViewableItemsChanged: trackPage,
        })}
        renderItem={({ item, index }) => (
          <StaggerItem id={keyOf(item)} index={index} seen={seen}>
            {renderCard(item, index)}
          </StaggerItem>
        )}
      />
      {!!pageWidth && items.length > 1 && (
        <View style={styles.dots}>
          {items.map((item, index) => (
            <View key={keyOf(item)} style={[styles.dot, index === page && styles.activeDot]} />
          ))}
        </View>
      )}
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { paddingHorizontal: 0 },
    header: { paddingHorizontal: spacing.lg },
    title: { color: colors.primary },
    action: { marginVertical: -spacing.sm },
    dots: { flexDirection: 'row', justifyContent: 'center', gap: 6, marginTop: spacing.md },
    dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.border },
    activeDot: { width: 16, backgroundColor: colors.primary },
  });
