import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useDebouncedSearch } from '@/core/loading/useDebouncedSearch';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppWidth } from '@/platform/useAppWidth';
import { type FollowStates, useFollowStates } from '@/social/follows/useFollowStates';
import { openTitle } from '@/social/openPages';
import { SearchField } from '@/ui/controls/SearchField';
import { useTextWidth } from '@/ui/largeText';
import { ScrollPage } from '@/ui/list/List';
import { RailList } from '@/ui/list/Rail';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';

import { DiscoverActiveRow, DiscoverUserCard, RAIL_CARD_HEIGHT } from './DiscoverRows';
import {
  type DiscoverSectionPage,
  type DiscoverUser,
  getDiscoverHome,
  getDiscoverHomeCache,
  isActiveItem,
  memberIdOf,
  searchDiscoverPeople,
} from './discoverService';
import { DISCOVER_SECTION_IDS, type DiscoverSectionId, localizedDiscoverSection } from './sections';

const DISCOVER_RAIL_CARD_MIN = 168;
const DISCOVER_RAIL_CARD_MAX = 260;
const DISCOVER_RAIL_VISIBLE = 2.55;
const DISCOVER_RAIL_GAP = 10;

function getDiscoverRailCardWidth(windowWidth: number): number {
  const room = Math.max(320, windowWidth - 2 * spacing.lg) - 2 * DISCOVER_RAIL_GAP;
  return Math.min(
    DISCOVER_RAIL_CARD_MAX,
    Math.max(DISCOVER_RAIL_CARD_MIN, Math.round(room / DISCOVER_RAIL_VISIBLE)),
  );
}

const useDiscoverRailCardWidth = () => useTextWidth(getDiscoverRailCardWidth(useAppWidth()));

/** People to follow, by section and by search. The Together tab shows it as a segment. */
export function DiscoverPeopleScreen() {
  const { t } = useTranslation();
  const cardWidth = useDiscoverRailCardWidth();
  const [query, setQuery] = useState('');
  const [cached] = useState(getDiscoverHomeCache);
  // The service's cache decides whether a focus reads anything.
  const home = useFocusLoad(({ isRefresh }) => getDiscoverHome({ force: isRefresh }), {
    tag: '[discover] load failed:',
    initial: cached?.data,
  });
  const search = useDebouncedSearch(query, (text) => searchDiscoverPeople(text), {
    tag: '[discover] search failed:',
    minLength: 2,
  });
  const sections = home.data;
  const listed = search.isActive
    ? (search.data?.items ?? [])
    : DISCOVER_SECTION_IDS.flatMap((id) => sections?.[id]?.items ?? []);
  const follows = useFollowStates(listed.map(memberIdOf));

  function renderBody() {
    if (search.isActive) {
      const people = search.data?.items;
      if (!people && search.isLoading) return <Spinner label={t('discover.searching')} />;
      if (search.error !== null)
        return <ErrorState message={search.error} onRetry={search.reload} />;
      if (!people?.length) return <EmptyState message={t('discover.noPeopleFound')} />;
      return (
        <View>
          {people.map((user) => (
            <DiscoverUserCard key={user.id} user={user} following={follows.get(user.id)} />
          ))}
        </View>
      );
    }
    if (sections)
      return DISCOVER_SECTION_IDS.map((id) => (
        <Section
          key={id}
          section={id}
          page={sections[id]}
          onRetry={home.reload}
          cardWidth={cardWidth}
          follows={follows}
        />
      ));
    if (!home.isLoading) return null;
    return (
      <View
        accessible
        role="progressbar"
        aria-label={t('discover.loading')}
        style={styles.skeletons}
      >
        {[1, 2, 3].map((key) => (
          <Skeleton
            key={key}
            width={cardWidth}
            height={RAIL_CARD_HEIGHT}
            borderRadius={radius.md}
          />
        ))}
      </View>
    );
  }

  return (
    <ScrollPage
      tab="Together"
      refreshing={home.isRefreshing}
      onRefresh={home.refresh}
      contentContainerStyle={styles.page}
    >
      <View style={styles.head}>
        <View>
          <Text variant="title" heading={2}>
            {t('discover.title')}
          </Text>
          <Text color="gray">{t('discover.subtitle')}</Text>
        </View>
        <SearchField
          value={query}
          onChangeText={setQuery}
          placeholder={t('discover.searchPlaceholder')}
          accessibilityLabel={t('discover.searchLabel')}
          autoCapitalize="none"
        />
        {home.error !== null && (
          <ErrorState
            inline
            color="danger"
            message={home.error || t('discover.loadFailed')}
            onRetry={home.refresh}
            style={styles.error}
          />
        )}
      </View>
      {renderBody()}
    </ScrollPage>
  );
}

type RailProps = { cardWidth: number; follows: FollowStates };

type SectionProps = RailProps & {
  section: DiscoverSectionId;
  page: DiscoverSectionPage | undefined;
  onRetry: () => void;
};

function Section({ section, page, onRetry, ...rail }: SectionProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const texts = localizedDiscoverSection(t, section);
  if (!page || page.insufficient_data) {
    return (
      <View>
        <SectionHeader {...texts} />
        {page ? (
          <Text color="gray">{t('discover.insufficientData')}</Text>
        ) : (
          <ErrorState
            inline
            message={t('discover.loadSectionFailed')}
            onRetry={onRetry}
            style={styles.error}
          />
        )}
      </View>
    );
  }
  const { items } = page;
  if (!items.length) return null;
  const shown = items.slice(0, section === 'active' ? 6 : 8);
  const seeAll = {
    label: t('discover.seeAll'),
    onPress: () => navigation.navigate('DiscoverSeeAll', { section }),
  };
  return (
    <View>
      <SectionHeader
        {...texts}
        action={page.has_more || items.length > shown.length ? seeAll : undefined}
      />
      {section === 'active' ? (
        shown
          .filter(isActiveItem)
          .map((item) => (
            <DiscoverActiveRow
              key={item.id}
              item={item}
              onPressTitle={item.tmdb_id ? () => void openTitle(navigation, item) : undefined}
            />
          ))
      ) : (
        <DiscoverUserRail items={shown as DiscoverUser[]} {...rail} />
      )}
    </View>
  );
}

function DiscoverUserRail({ items, cardWidth, follows }: RailProps & { items: DiscoverUser[] }) {
  return (
    <RailList
      data={items}
      keyExtractor={(user) => user.id}
      renderItem={({ item }) => (
        <DiscoverUserCard user={item} following={follows.get(item.id)} width={cardWidth} />
      )}
      gap={DISCOVER_RAIL_GAP}
      initialNumToRender={4}
      windowSize={5}
      decelerationRate="fast"
      style={styles.rail}
    />
  );
}

const styles = StyleSheet.create({
  page: { gap: 20 },
  head: { gap: spacing.md },
  error: { paddingHorizontal: 0 },
  skeletons: {
    flexDirection: 'row',
    gap: DISCOVER_RAIL_GAP,
    marginEnd: -spacing.lg,
    overflow: 'hidden',
  },
  rail: { marginHorizontal: -spacing.lg },
});
