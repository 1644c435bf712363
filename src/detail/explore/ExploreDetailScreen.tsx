import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { useRouteParams } from '@/core/navigation';
import { DetailHero } from '@/detail/hero/DetailHero';
import { heroProps, seasonsProps, watchDateProps } from '@/detail/pageProps';
import { type SeasonsHandle, SeasonsSection } from '@/detail/seasons/SeasonsSection';
import { TitleNotFound } from '@/detail/TitleNotFound';
import { useTranslation } from '@/i18n/useTranslation';
import { WatchDateSheet } from '@/tracking/watchLog/WatchDateSheet';
import { ScrollPage } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { useExploreDetail } from './useExploreDetail';

declare global {
  interface RouteParams {
    ExploreDetail: { result: TmdbSearchResult } | undefined;
  }
}

/** The lighter page of a series or film. No screen opens it: titles open in `ShowDetailScreen`. */
export function ExploreDetailScreen() {
  const { t } = useTranslation();
  const result = useRouteParams('ExploreDetail')?.result;
  if (!result) {
    return (
      <TitleNotFound text={t('exploreDetail.loadError')} goBackLabel={t('exploreDetail.goBack')} />
    );
  }
  return <ExplorePage key={`${result.media_type}:${result.id}`} result={result} />;
}

function ExplorePage({ result }: { result: TmdbSearchResult }) {
  const navigation = useNavigation();
  const seasons = useRef<SeasonsHandle>(null);
  const showSeasons = () => seasons.current?.showCompactList();
  const page = useExploreDetail(result, showSeasons);

  return (
    <Screen edgeToEdge>
      <ScrollPage inset={0} showsVerticalScrollIndicator={false}>
        <DetailHero
          {...heroProps(page)}
          fallbackPosterPath={result.poster_path ?? null}
          onBack={() => navigation.goBack()}
          onStartWatchedAll={page.handleWatchedAll}
          onProgressPress={showSeasons}
        />
        {page.mediaType === 'tv' && <SeasonsSection ref={seasons} {...seasonsProps(page)} />}
        <View style={styles.overview}>
          {page.isLoading ? (
            <Spinner color="ink" />
          ) : (
            <Text size={14} weight="400" style={styles.text}>
              {page.details?.overview}
            </Text>
          )}
        </View>
      </ScrollPage>
      <WatchDateSheet {...watchDateProps(page)} />
    </Screen>
  );
}

const styles = StyleSheet.create({
  overview: { paddingTop: spacing.lg, paddingHorizontal: spacing.lg },
  text: { lineHeight: 22 },
});
