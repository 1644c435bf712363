/*
 * Builds the tab bar of a title page from the page's data and shows the content of the active tab
 * under it. The active tab lives in the page: a press goes out through onSelectTab and comes back
 * as page.activeTab. Comments and news are drawn above a three-way choice whose last branch is the
 * reviews, so these show for any tab other than about and videos.
 */
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';

import { TitleNewsSection } from '@/detail/news/TitleNewsSection';
import type { TitleDetail, TitleTab } from '@/detail/titlePage';
import { AllCommentsSection } from '@/episodes/comments/AllCommentsSection';
import { ReviewsSection } from '@/episodes/reviews/ReviewsSection';
import { useTranslation } from '@/i18n/useTranslation';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { spacing } from '@/ui/theme/theme';

import { AboutTab } from './AboutTab';
import { VideosTab } from './VideosTab';

type Props = {
  page: TitleDetail;
  onSelectTab: (tab: TitleTab) => void;
  /**
   * Fires only while the reviews are mounted. The component returns a fragment, so the reported y
   * is relative to whichever view the parent wraps around it.
   */
  onReviewsLayout: (event: LayoutChangeEvent) => void;
  onComposeFocus: () => void;
};

/** The tabs below the seasons. The reviews also show under the comments and the news. */
export function TitleTabs({ page, onSelectTab, onReviewsLayout, onComposeFocus }: Props) {
  const { t } = useTranslation();
  const { activeTab, tmdbId, mediaType, details } = page;
  // Built anew on each render, so the pushes below never pile up. A film without news gets these
  // three tabs; a series with news gets five.
  const tabs: TitleTab[] = ['about', 'videos', 'reviews'];
  if (mediaType === 'tv') tabs.push('comments');
  // News comes last, so when posts arrive late the tab is appended and the others keep their
  // order.
  if (page.newsPosts.length) tabs.push('news');

  return (
    <>
      <View style={styles.tabs}>
        <SegmentedBar
          variant="underline"
          scrolls
          height={42}
          selectedColor="ink"
          label={t('showDetail.tabs.aria')}
          segments={tabs.map((key) => ({ key, label: t(`showDetail.tabs.${key}`) }))}
          value={activeTab}
          onChange={onSelectTab}
        />
      </View>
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
          onRetry={page.reload}
        />
      ) : activeTab === 'videos' ? (
        <VideosTab
          details={details}
          isLoading={page.isLoading || page.areVideosLoading}
          featuredVideos={page.featuredVideos}
          source={{ tmdbId, mediaType, sourceTitle: page.title }}
          onRetry={page.reload}
        />
      ) : (
        <View onLayout={onReviewsLayout} style={styles.section}>
          <ReviewsSection
            tmdbId={tmdbId}
            mediaType={mediaType}
            title={page.title}
            posterPath={page.record.poster_path ?? null}
            onComposeFocus={onComposeFocus}
          />
        </View>
      )}
    </>
  );
}

/**
 * The horizontal padding applies to comments, news and reviews; AboutTab and VideosTab are
 * rendered without this wrapper.
 */
const styles = StyleSheet.create({
  tabs: { marginTop: spacing.xl },
  section: { paddingTop: 20, paddingHorizontal: spacing.lg },
});
