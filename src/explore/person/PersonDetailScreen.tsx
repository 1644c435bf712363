import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { ENTITY_TYPE, personRoleFor } from '@/catalog/followedEntities';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { openCatalogTitle } from '@/explore/openCatalogTitle';
import { useFollowState } from '@/explore/useFollowState';
import { useTranslation } from '@/i18n/useTranslation';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { Chip } from '@/ui/controls/Chip';
import { Rail, RailList } from '@/ui/list/Rail';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import { useScrollY } from '@/ui/motion/useScrollY';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { useBottomInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Tag } from '@/ui/states/Tag';
import { useToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { fetchLibraryState, mergeLibraryState, summarizeLibrary } from './creditLibrary';
import { byChronology, type PersonCredit } from './credits';
import { fetchPerson } from './person';
import { PersonLibraryCards, PersonUpcomingCard } from './PersonCards';
import { PersonCreditRow, PersonCreditRowSkeleton } from './PersonCreditRow';
import { PersonHero, type PersonPreview } from './PersonHero';
import { getPersonMediaFilters, getPersonSorts } from './personLabels';

declare global {
  interface RouteParams {
    PersonDetail: (PersonPreview & { personId?: number }) | undefined;
  }
}

function usePerson(personId: number | undefined) {
  const load = useFocusLoad(() => fetchPerson(personId!), {
    tag: '[PersonDetail] load failed:',
    key: personId,
    enabled: !!personId,
    gate: { ttlMs: 30 * MINUTE_MS },
  });
  const { person, credits = [] } = load.data ?? {};
  // Read at every focus, so that a change on a title page shows on the way back.
  const library = useFocusLoad(() => fetchLibraryState(credits), {
    tag: '[PersonDetail] library read failed:',
    key: [personId, credits.length],
    enabled: credits.length > 0,
  });
  useLibraryChanges((change) => library.setData((shown) => mergeLibraryState(shown, change)));
  const follow = useFollowState(
    ENTITY_TYPE.PERSON,
    personId,
    person && {
      name: person.name,
      imagePath: person.profilePath,
      role: personRoleFor(person.knownForDepartment),
    },
  );
  function reload() {
    void load.reload();
    void follow.reload();
  }
  return { ...load, reload, page: load.data, library: library.data, follow };
}

/** A cast or crew member with their credits, and which of those the user's library holds. */
export function PersonDetailScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  const { personId, ...preview } = useRouteParams('PersonDetail') ?? {};
  const { page, library, follow, isLoading, error, reload } = usePerson(personId);
  const [filter, setFilter] = useState('all');
  const [sort, setSort] = useState('popular');
  const { scrollY, onScroll } = useScrollY();
  const { toast, showToast } = useToast();
  const seen = useStaggerSeen();
  const paddingBottom = useBottomInset();

  const open = (credit: PersonCredit) => openCatalogTitle(navigation, credit);
  const filtered = (page?.released ?? []).filter(
    (credit) => filter === 'all' || credit.mediaType === filter,
  );
  const chips = (
    options: { key: string; label: string }[],
    current: string,
    choose: (key: string) => void,
  ) =>
    options.map(({ key, label }) => (
      <Chip
        key={key}
        label={label}
        variant="tinted"
        selected={key === current}
        onPress={() => choose(key)}
      />
    ));

  const header = (
    <View style={styles.header}>
      <PersonHero {...{ page, preview, follow, isLoading, scrollY, showToast }} />
      {!!page?.credits.length && (
        <View style={styles.inset}>
          <SectionHeader title={t('personDetail.yourLibrary')} />
          <PersonLibraryCards summary={library && summarizeLibrary(page.credits, library)} />
        </View>
      )}
      {!!page?.upcoming.length && (
        <View>
          <View style={[styles.inset, styles.counted]}>
            <Text variant="section" heading={2}>
              {t('personDetail.upcoming')}
            </Text>
            <Tag small label={String(page.upcoming.length)} />
          </View>
          <RailList
            data={page.upcoming}
            keyExtractor={(credit) => credit.key}
            renderItem={({ item }) => (
              <PersonUpcomingCard credit={item} onPress={() => open(item)} />
            )}
          />
        </View>
      )}
      <View>
        <SectionHeader title={t('personDetail.notableCredits')} style={styles.inset} />
        <Rail gap={spacing.sm} overhang={7}>
          {chips(getPersonMediaFilters(t), filter, setFilter)}
          <View style={styles.divider} />
          {chips(getPersonSorts(t), sort, setSort)}
        </Rail>
      </View>
    </View>
  );

  const failure = personId
    ? error || t('personDetail.errors.loadFailed')
    : t('personDetail.errors.openFailed');
  const empty = isLoading ? (
    <SkeletonStack count={5} gap={0} renderItem={() => <PersonCreditRowSkeleton />} />
  ) : page ? (
    <EmptyState message={t('personDetail.noCredits')} />
  ) : (
    <ErrorState
      icon="alert-circle-outline"
      message={failure}
      onRetry={personId ? reload : undefined}
    />
  );

  return (
    <Screen edgeToEdge>
      <Animated.FlatList
        data={sort === 'recent' ? [...filtered].sort(byChronology) : filtered}
        keyExtractor={(credit) => credit.key}
        onScroll={onScroll}
        scrollEventThrottle={16}
        initialNumToRender={8}
        maxToRenderPerBatch={8}
        windowSize={9}
        removeClippedSubviews={false}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ paddingBottom }}
        ListHeaderComponent={header}
        ListEmptyComponent={empty}
        renderItem={({ item, index }) => (
          <StaggerItem id={item.key} index={index} seen={seen} style={index > 0 && styles.divided}>
            <PersonCreditRow
              credit={item}
              libraryRow={library?.get(item.key)}
              onPress={() => open(item)}
            />
          </StaggerItem>
        )}
      />
      {toast}
    </Screen>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: { gap: 20, paddingBottom: spacing.sm },
    inset: { paddingHorizontal: spacing.lg },
    counted: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      marginBottom: spacing.md,
    },
    divider: { width: 1, marginVertical: spacing.xs, backgroundColor: colors.border },
    divided: { borderTopWidth: 1, borderColor: colors.border },
  });
