import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { StatusLine } from '@/admin/AdminFrame';
import { HitRow, joinFacts, kindLabel, TitleSearchBar, useTitleSearch } from '@/admin/TitleSearch';
import { formatDuration } from '@/catalog/titleVideos';
import { listOf } from '@/core/values/jsonValues';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { PressableScale } from '@/ui/controls/PressableScale';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { Poster } from '@/ui/pictures/Poster';
import { Tag } from '@/ui/states/Tag';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  cleanSearchSeed,
  findTitles,
  isSearchable,
  nothingFoundText,
  parseTmdbIdQuery,
} from './reviewSearch';
import {
  type FeaturedVideoReviewRow,
  switchKey,
  type TitleKey,
  type Video,
  type VideoSwitch,
} from './useVideoImport';

type CandidateMatch = TitleKey & { title: string; score?: number };

const SWITCHES: [VideoSwitch, label: string, IconName][] = [
  ['is_active', 'Active', 'power-outline'],
  ['display_on_home', 'On Home', 'home-outline'],
  ['featured', 'Featured', 'star-outline'],
  ['pin_featured', 'Pinned', 'pin-outline'],
];

const durationLabel = (seconds: number | null) => formatDuration(seconds || null) ?? '—';

const categoryLabel = (category: string | null) =>
  (category || 'trailer').replaceAll('_', ' ').replace(/\b\w/g, (letter) => letter.toUpperCase());

function VideoHead({ thumbnail, children }: { thumbnail: string | null; children: ReactNode }) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.head}>
      <Poster uri={thumbnail} width={88} height={50} radius={8} fallback={null} />
      <View style={styles.facts}>{children}</View>
    </View>
  );
}

type VideoProps = {
  video: Video;
  /** The keys of the switches that are being saved. */
  pending: unknown[];
  onToggle: (field: VideoSwitch) => void;
};

export function VideoRow({ video, pending, onToggle }: VideoProps) {
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.card}>
      <VideoHead thumbnail={video.thumbnail_url}>
        <Text weight="800" numberOfLines={1}>
          {video.title}
        </Text>
        <Text variant="caption" color="gray">
          {`${kindLabel(video.media_type)} · tmdb #${video.tmdb_id} · ${durationLabel(video.duration)}`}
        </Text>
        <View style={styles.wrap}>
          <Tag label={categoryLabel(video.category)} small />
        </View>
      </VideoHead>
      <View style={styles.switches}>
        {SWITCHES.map(([field, label, icon]) => (
          <Chip
            key={field}
            label={label}
            icon={icon}
            height={36}
            style={styles.chip}
            selected={video[field]}
            disabled={pending.includes(switchKey(video, field))}
            accessibilityRole="checkbox"
            accessibilityHint={video.title ?? undefined}
            onPress={() => onToggle(field)}
          />
        ))}
      </View>
    </Card>
  );
}

type ReviewProps = {
  review: FeaturedVideoReviewRow;
  isResolving: boolean;
  isDiscarding: boolean;
  onResolve: (title: TitleKey) => void;
  onDiscard: () => void;
};

export function ReviewRow({
  review,
  isResolving,
  isDiscarding,
  onResolve,
  onDiscard,
}: ReviewProps) {
  const styles = useStyles(getStyles);
  const search = useTitleSearch(findTitles, cleanSearchSeed(review.raw_title), isSearchable);
  const isBusy = isResolving || isDiscarding;
  const candidates = listOf<CandidateMatch>(review.candidate_matches).slice(0, 4);

  return (
    <Card style={styles.card}>
      <VideoHead thumbnail={review.thumbnail_url}>
        <Text weight="800" numberOfLines={2}>
          {review.raw_title}
        </Text>
        <Text variant="caption" color="gray">
          {joinFacts(review.channel_title, durationLabel(review.duration))}
        </Text>
        <Text variant="caption" color="warning">
          {review.reason === 'no_tmdb_match' ? 'No TMDB match found' : 'Low-confidence match'}
        </Text>
      </VideoHead>
      {candidates.length > 0 && (
        <>
          <Text variant="caption" color="gray">
            Pick the correct title:
          </Text>
          <View style={styles.wrap}>
            {candidates.map((candidate) => (
              <PressableScale
                key={`${candidate.media_type}:${candidate.tmdb_id}`}
                accessibilityRole="button"
                outerStyle={styles.candidateTarget}
                style={styles.candidate}
                disabled={isBusy}
                onPress={() => onResolve(candidate)}
              >
                <Text variant="caption" numberOfLines={1}>
                  {`${candidate.title} · ${kindLabel(candidate.media_type)}`}
                </Text>
                <Text variant="caption" color="gray">
                  {`${Math.round((candidate.score ?? 0) * 100)}%`}
                </Text>
              </PressableScale>
            ))}
          </View>
        </>
      )}
      <TitleSearchBar
        search={search}
        label={candidates.length > 0 ? 'Or find it on TMDB:' : 'Find it on TMDB to match:'}
        placeholder="Title, TMDB id, or TMDB URL"
        buttonLabel={parseTmdbIdQuery(search.text) ? 'Look up' : 'Search'}
        disabled={isBusy}
      />
      <StatusLine text={search.error} color="danger" />
      {search.foundNothing && <Text color="gray">{nothingFoundText(search.text)}</Text>}
      {search.hits.map((hit) => (
        <HitRow
          key={`${hit.media_type}:${hit.id}`}
          hit={hit}
          disabled={isBusy}
          onPress={() => onResolve({ tmdb_id: hit.id, media_type: hit.media_type })}
        >
          {hit.via === 'id' && <Tag label="ID" small />}
        </HitRow>
      ))}
      <Button
        label={isDiscarding ? 'Discarding…' : 'Discard'}
        accessibilityHint={review.raw_title ?? undefined}
        variant="outline"
        color="danger"
        size="small"
        disabled={isBusy}
        onPress={onDiscard}
      />
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { gap: spacing.md, padding: spacing.md },
    head: { flexDirection: 'row', gap: spacing.md },
    facts: { flex: 1, gap: 3 },
    wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
    switches: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    chip: { flexGrow: 1, flexBasis: '40%' },
    candidateTarget: { flexGrow: 1, maxWidth: '100%' },
    candidate: {
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.sm,
      borderRadius: radius.sm,
      backgroundColor: colors.cardAlt,
    },
  });
