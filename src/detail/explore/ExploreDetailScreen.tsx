import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { useRouteParams } from '@/core/navigation';
import { DetailHero } from '@/detail/hero/DetailHero';
import { heroProps, seasonsProps, watchDateProps } from '@/detail/pageProps';
import { type SeasonsHandle, SeasonsSection } from '@/detail/seasons/SeasonsSection';
import { TitleNotFound } from '@/detail/TitleNotFound';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { WatchDateSheet } from '@/tracking/watchLog/WatchDateSheet';
import { useTabBarInset } from '@/ui/insets';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { useExploreDetail } from './useExploreDetail';

declare global {
  interface RouteParams {
    ExploreDetail: { result: TmdbSearchResult } | undefined;
  }
}

/** The lighter page of a series or film, opened with a search result. */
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
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const navigation = useNavigation();
  const paddingBottom = useTabBarInset();
  const seasons = useRef<SeasonsHandle>(null);
  const showSeasons = () => seasons.current?.showCompactList();
  const page = useExploreDetail(result, showSeasons);

  return (
    <View style={styles.page}>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={{ paddingBottom }}>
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
            <ActivityIndicator color={colors.ink} />
          ) : (
            <Text style={[styles.text, { textAlign }]}>{page.details?.overview}</Text>
          )}
        </View>
      </ScrollView>
      <WatchDateSheet {...watchDateProps(page)} />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { flex: 1, backgroundColor: colors.bg },
    overview: { paddingTop: spacing.lg, paddingHorizontal: spacing.lg },
    text: { fontSize: 14, lineHeight: 22, color: colors.ink },
  });
