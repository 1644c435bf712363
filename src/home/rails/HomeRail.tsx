import { type ReactElement, type ReactNode, useState } from 'react';
import { I18nManager, type NativeScrollEvent, StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { useAppWidth } from '@/platform/useAppWidth';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/list/Card';
import { Rail } from '@/ui/list/Rail';
import { TapCover } from '@/ui/list/TapCover';
import { useJustMoved } from '@/ui/list/useJustMoved';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { RELEASE_POSTER } from './cardSizes';

const MIN_FIRST_CARDS = 8;

type HeaderProps = { title: string; subtitle?: string; onSeeAll?: () => void };

export function HomeSectionHeader({ title, subtitle, onSeeAll }: HeaderProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <SectionHeader
      title={title}
      subtitle={subtitle}
      style={styles.header}
      titleStyle={styles.title}
    >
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
  renderCard: (item: Item) => ReactElement;
  /** The cards' width, for a rail that shows page dots and, on a phone, comes to rest at a card. */
  pageWidth?: number;
  /** How many are mounted before the member scrolls; by default a wide screen full. */
  firstCards?: number;
};

/** How far a rail is scrolled from its first card. */
function offsetFromStart({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) {
  // From right to left a phone still counts from the left edge, and a browser counts below zero.
  if (I18nManager.isRTL) return contentSize.width - layoutMeasurement.width - contentOffset.x;
  return Math.abs(contentOffset.x);
}

/** A short rail of cards. Those far off screen are mounted, and load their pictures, once it scrolls. */
export function HomeRail<Item>(props: RailProps<Item>) {
  // Enough to fill a wide screen: a rail without more than that can't be scrolled.
  const wideRow = Math.max(MIN_FIRST_CARDS, Math.ceil(useAppWidth() / RELEASE_POSTER.width));
  const { items, keyOf, renderCard, pageWidth, firstCards = wideRow } = props;
  const styles = useStyles(getStyles);
  const seen = useStaggerSeen();
  const [hasScrolled, setHasScrolled] = useState(false);
  const [page, setPage] = useState(0);
  const hasJustMoved = useJustMoved(items.map(keyOf));
  const step = pageWidth && pageWidth + spacing.md;

  return (
    <>
      <Rail
        nestedScrollEnabled
        directionalLockEnabled
        snapToInterval={step}
        decelerationRate={step ? 'fast' : 'normal'}
        scrollEventThrottle={32}
        onScroll={({ nativeEvent }) => {
          const offset = offsetFromStart(nativeEvent);
          // From right to left a phone's first event only tells that the rail stands at its start.
          if (offset > 1) setHasScrolled(true);
          if (step) setPage(Math.round(offset / step));
        }}
      >
        {(hasScrolled ? items : items.slice(0, firstCards)).map((item, index) => (
          <StaggerItem key={keyOf(item)} id={keyOf(item)} index={index} seen={seen}>
            {renderCard(item)}
            {hasJustMoved(index) && <TapCover />}
          </StaggerItem>
        ))}
      </Rail>
      {!!step && items.length > 1 && (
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
