import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { getTitleImages } from '@/catalog/tmdb';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { hitName, searchTitles } from '@/catalog/tmdbSearch';
import { requireUserId } from '@/core/account/currentUser';
import { errorMessage } from '@/core/backend/errorMessage';
import { useDebouncedSearch } from '@/core/loading/useDebouncedSearch';
import { useRouteParams } from '@/core/navigation';
import { yearOf } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { type BackdropChoice, clearBackdrop, updateBackdrop } from '@/profile/profileRecord';
import { updateGroup } from '@/together/service/groups';
import { OptionRow } from '@/ui/controls/OptionRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SearchField } from '@/ui/controls/SearchField';
import { Icon } from '@/ui/Icon';
import { List } from '@/ui/list/List';
import { Poster } from '@/ui/pictures/Poster';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { Spinner } from '@/ui/states/Spinner';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { hasArtwork, ImageGallery, SEARCH_DELAY_MS } from './ImageGallery';

declare global {
  interface RouteParams {
    BackdropPicker:
      | {
          userId?: string;
          /** Saves the cover on this group instead of the profile. */
          groupId?: string;
          /** The cover in use, which the gallery marks. */
          currentPath?: string | null;
          onSaved?: (choice: BackdropChoice) => void;
        }
      | undefined;
  }
}

const DEFAULT_BACKDROP = { backdropPath: null, title: null };

function localizedMediaType(t: Translate, mediaType: string | undefined): string {
  return t(`backdropPicker.mediaType.${mediaType === 'movie' ? 'movie' : 'tvShow'}`);
}

/** Chooses a cover from the catalogue's backdrops and saves it at once. */
export function BackdropPickerScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const params = useRouteParams('BackdropPicker');
  const [query, setQuery] = useState('');
  const [chosen, setChosen] = useState<TmdbSearchResult | null>(null);
  const search = useDebouncedSearch(
    query,
    async (text) => (await searchTitles(text)).filter(hasArtwork),
    {
      tag: '[BackdropPicker] search failed:',
      initial: [],
      delayMs: SEARCH_DELAY_MS,
      onError: (error) => showDialog(t('backdropPicker.alerts.searchFailed'), errorMessage(error)),
    },
  );

  async function store(choice: BackdropChoice) {
    if (params?.groupId) {
      await updateGroup(params.groupId, { backdrop_path: choice.backdropPath });
    } else {
      const userId = params?.userId ?? (await requireUserId());
      await (choice.backdropPath ? updateBackdrop(userId, choice) : clearBackdrop(userId));
    }
    params?.onSaved?.(choice);
  }
  const saveOptions = (alert: 'setBackdrop' | 'resetBackdrop') => ({
    tag: '[BackdropPicker] save failed:' as const,
    onSuccess: () => navigation.isFocused() && navigation.goBack(),
    onError: (message: string) => showDialog(t(`backdropPicker.alerts.${alert}`), message),
  });
  const save = useAction(store, {
    ...saveOptions('setBackdrop'),
    keyOf: (choice) => choice.backdropPath ?? '',
  });
  const reset = useAction(() => store(DEFAULT_BACKDROP), saveOptions('resetBackdrop'));
  const isSaving = save.isBusy || reset.isBusy;

  if (chosen) {
    return (
      <Screen>
        <ImageGallery
          title={hitName(chosen)}
          columns={2}
          loadImages={async () =>
            (await getTitleImages(chosen.media_type ?? 'tv', chosen.id)).backdrops
          }
          mainPath={chosen.backdrop_path}
          renderImage={(image) => (
            <BackdropCell
              {...image}
              isCurrent={image.path === params?.currentPath}
              isSaving={save.busyKeys.includes(image.path)}
              disabled={isSaving}
              onPress={() => void save.run({ backdropPath: image.path, title: hitName(chosen) })}
            />
          )}
          emptyText={t('backdropPicker.noBackdropsGallery')}
          onEmpty={() =>
            showDialog(
              t('backdropPicker.alerts.noBackdrops'),
              t('backdropPicker.alerts.noBackdropsBody'),
            )
          }
          onClose={() => setChosen(null)}
        />
      </Screen>
    );
  }

  const foundNothing = search.isActive && !search.isLoading && !search.error;
  return (
    <Screen>
      <ScreenHeader
        title={t(`backdropPicker.${params?.groupId ? 'groupBackdrop' : 'changeBackdrop'}`)}
      />
      <View style={styles.controls}>
        <SearchField
          value={query}
          onChangeText={setQuery}
          placeholder={t('backdropPicker.searchPlaceholder')}
          accessibilityLabel={t('backdropPicker.searchA11y')}
          busy={search.isLoading}
          autoCapitalize="none"
          autoFocus={!query}
        />
        <OptionRow
          icon="refresh"
          label={t(reset.isBusy ? 'backdropPicker.resetting' : 'backdropPicker.useDefault')}
          disabled={isSaving}
          onPress={() => void reset.run()}
          style={styles.row}
        />
      </View>
      <List
        data={search.data}
        keyExtractor={(hit) => `${hit.media_type}:${hit.id}`}
        renderItem={({ item }) => <HitRow hit={item} onPress={() => setChosen(item)} />}
        ListEmptyComponent={
          foundNothing ? <EmptyState message={t('backdropPicker.noResults')} /> : null
        }
      />
    </Screen>
  );
}

function HitRow({ hit, onPress }: { hit: TmdbSearchResult; onPress: () => void }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const year = yearOf(hit.release_date || hit.first_air_date);
  return (
    <OptionRow
      leading={
        hit.poster_path ? (
          <Poster uri={posterUrl(hit.poster_path)} width={44} height={66} radius={6} />
        ) : (
          <Poster uri={posterUrl(hit.backdrop_path, 'w300')} width={72} height={44} radius={6} />
        )
      }
      label={hitName(hit)}
      caption={[year, localizedMediaType(t, hit.media_type)].filter(Boolean).join(' · ')}
      chevron
      onPress={onPress}
      style={styles.row}
    />
  );
}

type CellProps = {
  path: string;
  width: number;
  label: string;
  isCurrent: boolean;
  isSaving: boolean;
  disabled: boolean;
  onPress: () => void;
};

function BackdropCell({ path, width, label, isCurrent, isSaving, ...press }: CellProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ selected: isCurrent, busy: isSaving }}
      hitSlop={0}
      {...press}
    >
      <Poster
        uri={posterUrl(path, 'w780')}
        width={width}
        aspectRatio={16 / 9}
        style={isCurrent && styles.current}
      >
        {(isCurrent || isSaving) && (
          <View style={styles.badge}>
            {isSaving ? (
              <Spinner size={14} color="onPrimary" />
            ) : (
              <Icon name="checkmark" size={15} color="onPrimary" />
            )}
          </View>
        )}
      </Poster>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    controls: { gap: spacing.sm, paddingHorizontal: spacing.lg, paddingTop: spacing.xs },
    row: { paddingHorizontal: 0 },
    current: { borderWidth: 2.5, borderColor: colors.primary },
    badge: {
      position: 'absolute',
      top: 6,
      end: 6,
      width: 24,
      height: 24,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 12,
      backgroundColor: colors.primary,
    },
  });
