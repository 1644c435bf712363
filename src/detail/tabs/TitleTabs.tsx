import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';

import { TitleNewsSection } from '@/detail/news/TitleNewsSection';
import type { TitleDetail, TitleTab } from '@/detail/titlePage';
import { AllCommentsSection } from '@/episodes/comments/AllCommentsSection';
import { ReviewsSection } from '@/episodes/reviews/ReviewsSection';
import { useTranslation } from '@/i18n/useTranslation';
import { touchSlop } from '@/ui/controlLayout';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { Rail } from '@/ui/Rail';
import { Text } from '@/ui/Text';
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

/** The tabs below the seasons. The reviews also show under the comments and the news. */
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
          source={{ tmdbId, mediaType, sourceTitle: page.title }}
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
    <Rail role="tablist" aria-label={t('showDetail.tabs.aria')} gap={22} style={styles.strip}>
      {tabs.map((tab) => {
        const isActive = tab === active;
        return (
          <PressableScale
            key={tab}
            accessibilityRole="tab"
            accessibilityState={{ selected: isActive }}
            scaleTo={SCALE.pressIcon}
            hitSlop={touchSlop(44, 32)}
            onPress={() => onSelect(tab)}
            style={[styles.tab, isActive && styles.activeTab]}
          >
            <Text size={14} weight="700" color={isActive ? 'ink' : 'gray'} style={styles.label}>
              {t(`showDetail.tabs.${tab}`)}
            </Text>
          </PressableScale>
        );
      })}
    </Rail>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    section: { paddingTop: 20, paddingHorizontal: 16 },
    strip: {
      marginTop: 19,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.border,
    },
    tab: {
      paddingTop: 13,
      paddingBottom: 9,
      borderBottomWidth: 2.5,
      borderBottomColor: 'transparent',
    },
    activeTab: { borderBottomColor: colors.ink },
    label: { lineHeight: 20 },
  });
