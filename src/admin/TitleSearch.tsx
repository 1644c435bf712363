/*
 * Provides an on-demand TMDB title search and the pieces to display it. useTitleSearch holds the
 * text, the hits and the request state; TitleSearchBar edits the text and starts the search from
 * the keyboard or the button. The caller renders the hits itself, usually as HitRow, and decides
 * what a press does. Typing alone sends no request and leaves the earlier hits in place.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { yearOf } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { TextField } from '@/ui/controls/TextField';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

/**
 * Applied after the find function returns, so any filtering inside find happens before the cut.
 */
const MOST_HITS = 8;

/**
 * Just the fields that a row or a choice needs. Both title with release_date and name with
 * first_air_date are included, because movies and series use different fields for the same thing.
 */
export type Hit = Pick<
  TmdbSearchResult,
  'id' | 'media_type' | 'title' | 'name' | 'poster_path' | 'release_date' | 'first_air_date'
>;

/**
 * Outer spaces do not count: " a " has one character and is too short, while "up" is enough.
 */
export const isLongEnough = (text: string) => text.trim().length >= 2;

/**
 * Anything that is not 'movie' is labelled TV, a missing media type included.
 */
export const kindLabel = (mediaType: unknown) => (mediaType === 'movie' ? 'Movie' : 'TV');

/** The parts that have a value, with a dot between them. */
export const joinFacts = (...parts: unknown[]) => parts.filter(Boolean).join(' · ');

/** A TMDB search that runs on demand, for choosing a title. */
export function useTitleSearch<Found extends Hit>(
  find: (text: string) => Promise<Found[]>,
  initialText = '',
  isSearchable = isLongEnough,
) {
  const [text, setText] = useState(initialText);
  // Null means that there is no finished search to show, while an empty array means that a search
  // found nothing. foundNothing depends on this difference.
  const [hits, setHits] = useState<Found[] | null>(null);
  const search = useAction(find, {
    onSuccess: (found) => setHits(found.slice(0, MOST_HITS)),
    // Drops the earlier hits, so that a failure is not shown above results of another search.
    onError: () => setHits(null),
  });
  const canSearch = isSearchable(text);
  // The hits are never null for callers. An error with an empty message still becomes 'Search
  // failed', since only null counts as no error.
  return {
    text,
    setText,
    hits: hits ?? [],
    canSearch,
    isSearching: search.isBusy,
    foundNothing: hits?.length === 0 && !search.isBusy,
    error: search.error === null ? null : search.error || 'Search failed',
    // Checks canSearch itself, because the keyboard's search key calls it without passing the
    // button's disabled state.
    runSearch() {
      if (canSearch) void search.run(text.trim());
    },
  };
}

type SearchBarProps = {
  /**
   * Leaves out the hits because their type varies with the find function; the bar does not need
   * them, so it accepts a search over any kind of hit.
   */
  search: Omit<ReturnType<typeof useTitleSearch>, 'hits'>;
  label: string;
  placeholder: string;
  buttonLabel?: string;
  disabled?: boolean;
};

/**
 * The label and placeholder reach the text field through the rest props. The field is locked
 * during a search, so the text on screen still belongs to the hits that arrive.
 */
export function TitleSearchBar({ search, buttonLabel, disabled, ...field }: SearchBarProps) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.bar}>
      <TextField
        {...field}
        style={styles.fill}
        value={search.text}
        onChangeText={search.setText}
        onSubmitEditing={search.runSearch}
        editable={!disabled && !search.isSearching}
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="search"
      />
      <Button
        label={buttonLabel ?? 'Search'}
        accessibilityHint={search.text}
        busy={search.isSearching}
        disabled={disabled || !search.canSearch}
        onPress={search.runSearch}
      />
    </View>
  );
}

type HitRowProps = {
  hit: Hit;
  /** Kind, year and id by default. */
  facts?: string;
  selected?: boolean;
  disabled?: boolean;
  onPress: () => void;
  /** Shown at the end of the row. */
  children?: ReactNode;
};

/**
 * onPress and disabled pass through the rest props. Facts given by the caller replace the default
 * line; without them a movie reads like "Movie · 1999 · #603", and a missing year is left out with
 * its dot.
 */
export function HitRow({ hit, facts, selected, children, ...press }: HitRowProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      {...press}
      accessibilityRole="button"
      accessibilityState={{ selected }}
      style={[styles.hit, selected && styles.selected]}
    >
      <Poster uri={posterUrl(hit.poster_path, 'w92')} width={36} radius={6} fallback={null} />
      <View style={styles.fill}>
        <Text weight="700" numberOfLines={2}>
          {hit.title || hit.name || 'Untitled'}
        </Text>
        <Text variant="caption" color="gray">
          {facts ??
            joinFacts(
              kindLabel(hit.media_type),
              yearOf(hit.release_date || hit.first_air_date),
              `#${hit.id}`,
            )}
        </Text>
      </View>
      {children}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    fill: { flex: 1 },
    bar: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm },
    hit: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.sm,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
    },
    selected: { borderColor: colors.primary },
  });
