import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { searchMoviesOnly, searchTvOnly } from '@/catalog/tmdbSearch';
import type { MediaType } from '@/core/backend/database';
import { useDebouncedSearch } from '@/core/loading/useDebouncedSearch';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { GoalPrimaryButton } from '@/goals/GoalFooter';
import {
  localizedMediaKindLabel,
  localizedMediaNoun,
  localizedMediaNounPlural,
  localizedPickerTitle,
} from '@/goals/goalTexts';
import { GoalTitleRow } from '@/goals/GoalTitleRow';
import type { GoalPickerTitle } from '@/goals/goalTypes';
import {
  getContinueShowsForGoalPicker,
  getWatchlistMoviesForGoalPicker,
} from '@/goals/pickerTitles';
import { useTranslation } from '@/i18n/useTranslation';
import { LIBRARY_GATE_TTL_MS } from '@/tracking/libraryStore';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SearchField } from '@/ui/controls/SearchField';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { List } from '@/ui/list/List';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

export const PICKER_TABS = [
  { key: 'select', icon: 'list-outline' },
  { key: 'search', icon: 'search-outline' },
] as const;
export type PickerTab = (typeof PICKER_TABS)[number]['key'];

type TitleId = GoalPickerTitle['tmdb_id'];

type Props = {
  visible: boolean;
  /** "add" takes any number of picks; "replace" closes after one. */
  mode: 'add' | 'replace';
  mediaType: MediaType;
  initialTab: PickerTab;
  /** Read at opening, so a title just picked stays in the list with its check mark. */
  excludeIds: TitleId[];
  onPick: (title: GoalPickerTitle) => void;
  onClose: () => void;
};

function yearsFromItem(hit: TmdbSearchResult, mediaType: MediaType): string | undefined {
  if (mediaType === 'movie') return hit.release_date?.slice(0, 4) || undefined;
  const [first, last] = [hit.first_air_date?.slice(0, 4), hit.last_air_date?.slice(0, 4)];
  return first ? `${first}–${last && last !== first ? last : ''}` : undefined;
}

async function searchTitles(text: string, mediaType: MediaType): Promise<GoalPickerTitle[]> {
  const hits =
    mediaType === 'movie' ? (await searchMoviesOnly(text)).results : await searchTvOnly(text);
  return hits
    .filter((hit) => hit.poster_path)
    .map((hit) => ({
      tmdb_id: hit.id,
      title: hit.title ?? hit.name ?? '',
      poster_path: hit.poster_path ?? null,
      years: yearsFromItem(hit, mediaType),
      media_type: mediaType,
    }));
}

export function GoalShowPickerModal({ visible, ...picker }: Props) {
  const { t } = useTranslation();
  // A sheet that is reopened while it fades out has not been unmounted.
  const [opening, setOpening] = useState({ visible, count: 0 });
  if (opening.visible !== visible) setOpening({ visible, count: opening.count + Number(visible) });
  const title = localizedPickerTitle(t, picker);
  return (
    <BottomSheet visible={visible} label={title} onClose={picker.onClose} share={0.95}>
      <SheetHeader title={title} onClose={picker.onClose} />
      <Picker key={opening.count} {...picker} />
    </BottomSheet>
  );
}

function Picker(props: Omit<Props, 'visible'>) {
  const { mode, mediaType, onPick, onClose } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { height } = useWindowDimensions();
  const [tab, setTab] = useState(props.initialTab);
  const [query, setQuery] = useState('');
  const [picked, setPicked] = useState<TitleId[]>([]);
  const [excluded] = useState(props.excludeIds);
  const isFilm = mediaType === 'movie';
  const isSearch = tab === 'search';

  const library = useFocusLoad(
    () => (isFilm ? getWatchlistMoviesForGoalPicker(40) : getContinueShowsForGoalPicker(24)),
    {
      tag: '[goals] picker load failed:',
      initial: [],
      enabled: !isSearch,
      gate: { ttlMs: LIBRARY_GATE_TTL_MS, domains: ['watchlist'] },
      followsWrites: true,
    },
  );
  const search = useDebouncedSearch(query, (text) => searchTitles(text, mediaType), {
    tag: '[goals] search failed:',
    initial: [],
    delayMs: 350,
  });
  const { data, error } = isSearch ? search : library;
  const titles = data.filter((title) => !excluded.includes(title.tmdb_id));

  function pick(title: GoalPickerTitle) {
    if (picked.includes(title.tmdb_id)) return;
    setPicked((ids) => [...ids, title.tmdb_id]);
    onPick({ ...title, years: title.years ?? localizedMediaKindLabel(t, mediaType) });
    if (mode === 'replace') onClose();
  }

  function emptyText() {
    if (error !== null) return isSearch ? error : t('common.requestFailed');
    if (!isSearch) {
      if (library.isLoading) return t('goals.picker.loading');
      return t(isFilm ? 'goals.picker.watchlistEmpty' : 'goals.picker.continueEmpty');
    }
    if (!search.isActive) {
      return t('goals.picker.typeToSearch', { noun: localizedMediaNoun(t, mediaType) });
    }
    if (search.isLoading) return t('goals.picker.searching');
    return t('goals.picker.noneFound', { noun: localizedMediaNounPlural(t, mediaType) });
  }

  const placeholder = t(isFilm ? 'goals.picker.searchMovies' : 'goals.picker.searchShows');
  const count = picked.length;
  return (
    <View style={[styles.sheet, { height }]}>
      <SegmentedBar
        variant="track"
        segments={PICKER_TABS.map((one) => ({ ...one, label: t(`goals.common.${one.key}`) }))}
        value={tab}
        onChange={setTab}
      />
      {isSearch ? (
        <SearchField
          autoFocus
          value={query}
          onChangeText={setQuery}
          busy={search.isLoading}
          placeholder={placeholder}
          accessibilityLabel={placeholder}
        />
      ) : (
        <Text size={12.5} color="gray">
          {library.isLoading
            ? t(isFilm ? 'goals.picker.loadingWatchlist' : 'goals.picker.loadingContinue')
            : t(isFilm ? 'goals.picker.watchlistHint' : 'goals.picker.continueHint')}
        </Text>
      )}
      <List
        data={titles}
        extraData={picked}
        inset={0}
        keyExtractor={(title) => String(title.tmdb_id)}
        renderItem={({ item }) => (
          <PickRow title={item} isPicked={picked.includes(item.tmdb_id)} onPick={pick} />
        )}
        ListEmptyComponent={<EmptyState message={emptyText()} />}
        contentContainerStyle={styles.list}
      />
      {mode === 'add' && (
        <GoalPrimaryButton
          label={count ? t('goals.picker.doneCount', { count }) : t('goals.picker.done')}
          onPress={onClose}
        />
      )}
    </View>
  );
}

type RowProps = { title: GoalPickerTitle; isPicked: boolean; onPick: Props['onPick'] };

function PickRow({ title, isPicked, onPick }: RowProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ selected: isPicked }}
      hitSlop={0}
      onPress={() => onPick(title)}
    >
      <Card divided style={isPicked && styles.picked}>
        <GoalTitleRow title={title}>
          <Icon name={isPicked ? 'checkmark-circle' : 'add-circle'} size={26} color="primary" />
        </GoalTitleRow>
      </Card>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    sheet: {
      flexShrink: 1,
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      paddingTop: spacing.sm,
    },
    list: { gap: spacing.sm, paddingBottom: 0 },
    picked: { borderColor: colors.primary },
  });
