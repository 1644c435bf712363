import { useNavigation } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useCuratedLists } from '@/explore/useCuratedLists';
import { useTranslation } from '@/i18n/useTranslation';
import { ListCoverArt } from '@/lists/ListCoverArt';
import type { ListRecord } from '@/lists/service/records';
import { PressableScale } from '@/ui/controls/PressableScale';
import { ScrollPage } from '@/ui/list/List';
import { RailList } from '@/ui/list/Rail';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { ErrorState } from '@/ui/states/ErrorState';
import { radius, spacing } from '@/ui/theme/theme';
import { AlwaysDark } from '@/ui/theme/ThemeProvider';

import { EntityName } from './EntityName';

const CARD_SIZE = 150;
const CATEGORIES = ['streaming', 'network', 'studio'] as const;

/** The streaming services, networks and studios, a row of each. */
export function EntitiesScreen() {
  const { t } = useTranslation();
  const { lists, error, isLoading, reload } = useCuratedLists('entity');

  function section(category: (typeof CATEGORIES)[number]) {
    const entities = lists.filter((entity) => entity.category === category);
    if (!isLoading && entities.length === 0) return null;
    return (
      <View key={category}>
        <SectionHeader title={t(`entities.sections.${category}`)} style={styles.inset} />
        {isLoading ? (
          <SkeletonStack
            horizontal
            count={3}
            style={styles.inset}
            renderItem={() => (
              <Skeleton width={CARD_SIZE} height={CARD_SIZE} borderRadius={radius.lg} />
            )}
          />
        ) : (
          <AlwaysDark>
            <RailList
              data={entities}
              keyExtractor={(entity) => entity.id}
              renderItem={({ item }) => <EntityCard entity={item} />}
            />
          </AlwaysDark>
        )}
      </View>
    );
  }

  return (
    <Screen>
      <ScreenHeader title={t('entities.title')} subtitle={t('entities.subtitle')} />
      <ScrollPage inset={0} contentContainerStyle={styles.page}>
        {error === null ? CATEGORIES.map(section) : <ErrorState message={error} onRetry={reload} />}
      </ScrollPage>
    </Screen>
  );
}

function EntityCard({ entity }: { entity: ListRecord }) {
  const navigation = useNavigation();
  const backdrop = posterUrl(entity.backdropPath, 'w780');
  return (
    <PressableScale
      accessibilityRole="link"
      accessibilityLabel={entity.title}
      hitSlop={0}
      onPress={() =>
        navigation.navigate('EntityDetail', { listId: entity.id, sourceType: 'entity' })
      }
      style={styles.card}
    >
      {backdrop ? (
        <FrameImage source={backdrop} />
      ) : (
        <ListCoverArt posterPaths={entity.coverPosterPaths} style={styles.cover} />
      )}
      <LinearGradient colors={['transparent', 'rgba(0,0,0,0.9)']} style={StyleSheet.absoluteFill} />
      <EntityName entity={entity} />
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.xl, paddingTop: spacing.sm },
  inset: { paddingHorizontal: spacing.lg },
  card: {
    width: CARD_SIZE,
    height: CARD_SIZE,
    justifyContent: 'flex-end',
    overflow: 'hidden',
    padding: spacing.md,
    borderRadius: radius.lg,
  },
  cover: { ...StyleSheet.absoluteFill, width: CARD_SIZE, height: CARD_SIZE },
});
