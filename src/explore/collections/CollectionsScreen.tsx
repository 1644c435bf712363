import { useNavigation } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Extrapolation,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
} from 'react-native-reanimated';

import { posterUrl } from '@/catalog/images';
import { useCuratedLists } from '@/explore/useCuratedLists';
import { useTranslation } from '@/i18n/useTranslation';
import type { ListRecord } from '@/lists/service/records';
import { PressableScale } from '@/ui/controls/PressableScale';
import { EnteringView } from '@/ui/motion/StaggerItem';
import { useScrollY } from '@/ui/motion/useScrollY';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { ImageBadge } from '@/ui/pictures/ImageBadge';
import { useBottomInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { darkColors, radius, spacing } from '@/ui/theme/theme';
import { AlwaysDark } from '@/ui/theme/ThemeProvider';

const BANNER_HEIGHT = 126;
const FEATURED_HEIGHT = 164;

/** The curated film collections; the first one is featured. */
export function CollectionsScreen() {
  const { t } = useTranslation();
  const { lists, error, isLoading, reload } = useCuratedLists('collection');
  const { scrollY, onScroll } = useScrollY();
  const paddingBottom = useBottomInset();
  const [featured, ...others] = lists;

  return (
    <Screen>
      <ScreenHeader title={t('collections.title')} subtitle={t('collections.subtitle')} />
      <Animated.ScrollView
        onScroll={onScroll}
        scrollEventThrottle={16}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.page, { paddingBottom }]}
      >
        {isLoading ? (
          [FEATURED_HEIGHT, BANNER_HEIGHT, BANNER_HEIGHT].map((height, index) => (
            <Skeleton key={index} height={height} borderRadius={radius.lg} />
          ))
        ) : error !== null ? (
          <ErrorState message={error} onRetry={reload} />
        ) : !featured ? (
          <EmptyState message={t('collections.empty')} />
        ) : (
          <AlwaysDark>
            <FeaturedCard collection={featured} scrollY={scrollY} />
            {others.map((collection, index) => (
              <BannerCard key={collection.id} collection={collection} index={index} />
            ))}
          </AlwaysDark>
        )}
      </Animated.ScrollView>
    </Screen>
  );
}

function FeaturedCard(props: { collection: ListRecord; scrollY: SharedValue<number> }) {
  const { collection, scrollY } = props;
  const backdrop = posterUrl(collection.backdropPath, 'w780');
  const drift = useAnimatedStyle(() => ({
    transform: [
      { translateY: interpolate(scrollY.get(), [-120, 0, 220], [-16, 0, 34], Extrapolation.CLAMP) },
    ],
  }));
  return (
    <EnteringView delay={0} duration={420}>
      <CollectionCard collection={collection} isFeatured>
        {backdrop && (
          <Animated.View style={[styles.drifting, drift]}>
            <FrameImage source={backdrop} />
          </Animated.View>
        )}
      </CollectionCard>
    </EnteringView>
  );
}

function BannerCard({ collection, index }: { collection: ListRecord; index: number }) {
  const backdrop = posterUrl(collection.backdropPath, 'w780');
  return (
    <EnteringView delay={45 * Math.min(index, 8)} duration={380}>
      <CollectionCard collection={collection}>
        {backdrop && <FrameImage source={backdrop} />}
      </CollectionCard>
    </EnteringView>
  );
}

type CardProps = { collection: ListRecord; isFeatured?: boolean; children: ReactNode };

function CollectionCard({ collection, isFeatured = false, children }: CardProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { id, title, category, itemCount, yearRange } = collection;
  const count =
    itemCount !== null && `${itemCount} ${t('collections.movie', { count: itemCount })}`;
  return (
    <PressableScale
      accessibilityRole="link"
      hitSlop={0}
      onPress={() =>
        navigation.navigate('CollectionDetail', { listId: id, sourceType: 'collection' })
      }
      style={[styles.card, { height: isFeatured ? FEATURED_HEIGHT : BANNER_HEIGHT }]}
    >
      {children}
      <LinearGradient
        colors={['transparent', 'rgba(0,0,0,0.35)', 'rgba(0,0,0,0.9)']}
        style={StyleSheet.absoluteFill}
      />
      {isFeatured && (
        <ImageBadge label={t('collections.featured')} corner="top-end" inset={spacing.md} />
      )}
      {!!category && (
        <View style={styles.category}>
          <ImageBadge label={category} color="primary" />
        </View>
      )}
      <Text size={isFeatured ? 21 : 17} weight="800" numberOfLines={isFeatured ? 2 : 1}>
        {title}
      </Text>
      <Text variant="caption" color="rgba(255,255,255,0.78)">
        {[count, yearRange].filter(Boolean).join(' · ')}
      </Text>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, paddingHorizontal: spacing.lg, paddingTop: spacing.sm },
  card: {
    justifyContent: 'flex-end',
    gap: 3,
    overflow: 'hidden',
    padding: 14,
    borderRadius: radius.lg,
    backgroundColor: darkColors.cardAlt,
  },
  drifting: { position: 'absolute', top: -20, left: 0, right: 0, height: '125%' },
  category: { alignSelf: 'flex-start' },
});
