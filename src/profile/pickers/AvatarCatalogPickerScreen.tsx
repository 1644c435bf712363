import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { getTitleImages } from '@/catalog/tmdb';
import { getPersonDetails, getPopularPeople } from '@/catalog/tmdbPeople';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { hitName, searchPeople, searchTitles } from '@/catalog/tmdbSearch';
import { errorMessage } from '@/core/backend/errorMessage';
import { useDebouncedSearch } from '@/core/loading/useDebouncedSearch';
import { useRouteParams } from '@/core/navigation';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SearchField } from '@/ui/controls/SearchField';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { List } from '@/ui/list/List';
import { Avatar } from '@/ui/pictures/Avatar';
import { Poster } from '@/ui/pictures/Poster';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { hasArtwork, ImageGallery, SEARCH_DELAY_MS, useGrid } from './ImageGallery';

declare global {
  interface RouteParams {
    AvatarCatalogPicker: { onPicked?: (url: string) => void } | undefined;
  }
}

const TABS = ['movie', 'tv', 'person'] as const;
const COLUMNS = 3;

type Tab = (typeof TABS)[number];

const localizedAvatarTab = (t: Translate, tab: Tab) => t(`backdropPicker.avatar.tabs.${tab}`);
const localizedAvatarSearchPlaceholder = (t: Translate, tab: Tab) =>
  t(`backdropPicker.avatar.search.${tab}`);

async function findArtwork(tab: Tab, text: string): Promise<TmdbSearchResult[]> {
  if (tab !== 'person') {
    return (await searchTitles(text)).filter((hit) => hit.media_type === tab && hasArtwork(hit));
  }
  const people = await (text ? searchPeople(text) : getPopularPeople(1));
  return people.filter((person) => person.profile_path);
}

async function loadImages(tab: Tab, id: number) {
  if (tab === 'person') return (await getPersonDetails(id)).images?.profiles;
  return (await getTitleImages(tab, id)).posters;
}

const pictureOf = (tab: Tab, hit: TmdbSearchResult) =>
  tab === 'person' ? hit.profile_path : hit.poster_path;

/** Chooses a poster or a portrait and hands its URL back; it saves nothing. */
export function AvatarCatalogPickerScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const params = useRouteParams('AvatarCatalogPicker');
  const { width, listProps } = useGrid(COLUMNS);
  const [tab, setTab] = useState<Tab>('movie');
  const [query, setQuery] = useState('');
  const [chosen, setChosen] = useState<TmdbSearchResult | null>(null);
  const isTyped = query.trim() !== '';
  const search = useDebouncedSearch(query, (text) => findArtwork(tab, text), {
    tag: '[AvatarCatalogPicker] search failed:',
    key: tab,
    initial: [],
    // Without a query the people tab lists popular people at once.
    minLength: tab === 'person' ? 0 : 1,
    delayMs: isTyped ? SEARCH_DELAY_MS : 0,
    keepPrevious: isTyped,
    onError: (error) =>
      showDialog(
        t(
          isTyped
            ? 'backdropPicker.alerts.searchFailed'
            : 'backdropPicker.avatar.alerts.loadPeople',
        ),
        errorMessage(error),
      ),
  });

  function pick(path: string) {
    params?.onPicked?.(posterUrl(path, 'w780')!);
    navigation.goBack();
  }

  function reportEmptyGallery() {
    const alert =
      `backdropPicker.avatar.alerts.${tab === 'person' ? 'noPhotos' : 'noPosters'}` as const;
    showDialog(t(alert), t(`${alert}Body`));
    setChosen(null);
  }

  if (chosen) {
    return (
      <Screen>
        <ImageGallery
          title={hitName(chosen)}
          columns={COLUMNS}
          loadImages={() => loadImages(tab, chosen.id)}
          mainPath={pictureOf(tab, chosen)}
          renderImage={({ path, label }) => (
            <PressableScale
              accessibilityRole="button"
              accessibilityLabel={label}
              hitSlop={0}
              onPress={() => pick(path)}
            >
              <Avatar uri={posterUrl(path, 'w342')} size={width} style={styles.choice} />
            </PressableScale>
          )}
          onEmpty={reportEmptyGallery}
          onClose={() => setChosen(null)}
        />
      </Screen>
    );
  }

  const idleText = tab === 'person' ? 'popular' : 'searchArt';
  return (
    <Screen>
      <ScreenHeader title={t('backdropPicker.avatar.choosePhoto')} closes />
      <View style={styles.controls}>
        <SegmentedBar
          variant="track"
          segments={TABS.map((key) => ({ key, label: localizedAvatarTab(t, key) }))}
          value={tab}
          onChange={(next) => {
            if (next !== tab) setQuery('');
            setTab(next);
          }}
        />
        <SearchField
          value={query}
          onChangeText={setQuery}
          placeholder={localizedAvatarSearchPlaceholder(t, tab)}
          busy={search.isLoading}
          autoCapitalize="none"
        />
      </View>
      <List
        {...listProps}
        data={search.data}
        keyExtractor={(hit) => `${tab}:${hit.id}`}
        renderItem={({ item }) => (
          <PressableScale
            accessibilityRole="button"
            hitSlop={0}
            onPress={() => setChosen(item)}
            style={[styles.cell, { width }]}
          >
            <Poster uri={posterUrl(pictureOf(tab, item))} aspectRatio={1 / 1.4} />
            <Text variant="caption" numberOfLines={2}>
              {hitName(item)}
            </Text>
          </PressableScale>
        )}
        ListEmptyComponent={
          search.isLoading || search.error !== null ? null : (
            <EmptyState
              message={t(`backdropPicker.avatar.empty.${isTyped ? 'noResults' : idleText}`)}
            />
          )
        }
      />
    </Screen>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    controls: { gap: spacing.md, paddingHorizontal: spacing.lg, paddingVertical: spacing.xs },
    cell: { gap: 6, paddingBottom: spacing.xs },
    choice: { borderWidth: 2, borderColor: colors.primary },
  });
