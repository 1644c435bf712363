import { type LayoutChangeEvent, ScrollView, StyleSheet, Text, View } from 'react-native';

import { TitleNewsSection } from '@/detail/news/TitleNewsSection';
import type { TitleDetail, TitleTab } from '@/detail/titlePage';
import { AllCommentsSection } from '@/episodes/comments/AllCommentsSection';
import { ReviewsSection } from '@/episodes/reviews/ReviewsSection';
import { useTranslation } from '@/i18n/useTranslation';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import { AboutTab } from './AboutTab';
import { VideosTab } from './VideosTab';

type Props = {
  page: TitleDetail;
  onSelectTab: (tab: TitleTab) => void;
  onReviewsLayout: (event: LayoutChangeEvent) => void;
  onComposeFocus: () => void;
};

/** The tabs below the seasons. The reviews also stand under the comments and the news. */
export function TitleTabs({ page, onSelectTab, onReviewsLayout, onComposeFocus }: Props) {
  const styles = useStyles(getStyles);
  const { t } = useTranslation();
  const { activeTab, tmdbId, mediaType, details } = page;
  const tabs: TitleTab[] = ['about', 'videos', 'reviews'];
  if (mediaType === 'tv') tabs.push('comments');
  if (page.newsPosts.length) tabs.push('news');

  return (
    <>
      <TabStrip tabs={tabs} active={activeTab} onSelect={onSelectTab} />
      {activeTab === 'comments' && (
        <View style={styles.section}>
          <AllCommentsSection tmdbId={tmdbId} mediaType={mediaType} />
        </View>
      )}
      {activeTab === 'news' && (
        <View style={styles.section}>
          <TitleNewsSection
            initial={page.newsPosts}
            tmdbId={tmdbId}
            mediaType={mediaType}
            labels={{
              readMore: t('titleNews.readMore'),
              more: t('titleNews.more'),
              empty: t('titleNews.empty'),
            }}
          />
        </View>
      )}
      {activeTab === 'about' ? (
        <AboutTab
          mediaType={mediaType}
          details={details}
          isLoading={page.isLoading}
          lastProgressAt={page.lastProgressAt}
        />
      ) : activeTab === 'videos' ? (
        <VideosTab
          details={details}
          isLoading={page.isLoading}
          featuredVideos={page.featuredVideos}
        />
      ) : (
        <View onLayout={onReviewsLayout} style={styles.section}>
          <ReviewsSection
            tmdbId={tmdbId}
            mediaType={mediaType}
            title={page.title}
            posterPath={page.record.poster_path ?? null}
            onComposeFocus={onComposeFocus}
            onReviewsCountChange={page.setReviewsCount}
            onVondrelScoreChange={page.setCommunityScore}
          />
        </View>
      )}
    </>
  );
}

type TabStripProps = { tabs: TitleTab[]; active: TitleTab; onSelect: (tab: TitleTab) => void };

/** The tabs of a title page. */
function TabStrip({ tabs, active, onSelect }: TabStripProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      accessibilityLabel={t('showDetail.tabs.aria')}
      style={styles.strip}
      contentContainerStyle={styles.tabs}
    >
      {tabs.map((tab) => {
        const isActive = tab === active;
        return (
          <PressableScale
            key={tab}
            accessibilityRole="tab"
            accessibilityState={{ selected: isActive }}
            scaleTo={SCALE.pressIcon}
            onPress={() => onSelect(tab)}
            style={[styles.tab, isActive && styles.activeTab]}
          >
            <Text style={[styles.label, isActive && styles.activeLabel]}>
              {t(`showDetail.tabs.${tab}`)}
            </Text>
          </PressableScale>
        );
      })}
    </ScrollView>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    section: { paddingTop: 20, paddingHorizontal: 16 },
    strip: {
      flexGrow: 0,
      marginTop: 24,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.border,
    },
    tabs: { gap: 22, paddingHorizontal: 16 },
    tab: {
      paddingTop: 8,
      paddingBottom: 9,
      borderBottomWidth: 2.5,
      borderBottomColor: 'transparent',
    },
    activeTab: { borderBottomColor: colors.ink },
    label: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: colors.gray },
    activeLabel: { color: colors.ink },
  });
