import Ionicons from '@expo/vector-icons/Ionicons';
import { Image } from 'expo-image';
import { Fragment, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { MediaType } from '@/core/database';
import { localizedTvStatus } from '@/detail/statusLabels';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { CrossFade } from '@/ui/CrossFade';
import { animateListChange } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { useTheme } from '@/ui/ThemeProvider';

import { getCertification } from './certification';

/** The muted white of everything but the name. */
const MUTED = 'rgba(255,255,255,0.78)';

type Props = {
  /** Null until a name is known. */
  title: string | null;
  mediaType: MediaType;
  details: TmdbTitleDetails | null;
  isLoading: boolean;
};

/** Name and facts of a title. They lie on the darkened backdrop, so they look the same in both themes. */
export function HeroFacts({ title, mediaType, details, isLoading }: Props) {
  const { textAlign } = useI18nLayout();
  return (
    <View style={styles.facts}>
      {title ? (
        <Text style={[styles.title, { textAlign }]} numberOfLines={3} accessibilityRole="header">
          {title}
        </Text>
      ) : (
        isLoading && (
          <View style={styles.lines}>
            <Skeleton width="90%" height={20} style={styles.bone} />
            <Skeleton width="55%" height={20} style={styles.bone} />
          </View>
        )
      )}
      <CrossFade loading={!details && isLoading} skeleton={<FactsSkeleton />}>
        {details && <Facts mediaType={mediaType} details={details} />}
      </CrossFade>
    </View>
  );
}

function Facts({ mediaType, details }: { mediaType: MediaType; details: TmdbTitleDetails }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { textAlign } = useI18nLayout();
  const isMovie = mediaType === 'movie';
  const year = (details.first_air_date || details.release_date)?.slice(0, 4);
  const status = isMovie ? null : localizedTvStatus(t, details.status);
  const tones = { success: colors.success, danger: colors.danger, gray: MUTED };
  const seasons = isMovie ? 0 : details.number_of_seasons;
  const runtime = isMovie ? details.runtime : 0;
  const items = [
    status && { text: status.label, color: tones[status.tone] },
    seasons && { text: `${seasons} ${seasons === 1 ? 'Season' : 'Seasons'}` },
    runtime && { text: `${runtime} min` },
  ].filter((item) => item != null && item !== 0);
  const certification = getCertification(details, mediaType);
  const network = details.networks?.[0];
  const genres = (details.genres ?? []).map((genre) => genre.name).join(', ');

  return (
    <View style={styles.lines}>
      <View style={styles.items}>
        {year && <Text style={styles.meta}>{year}</Text>}
        {items.map((item) => (
          <Fragment key={item.text}>
            <Text style={styles.meta}>•</Text>
            <Text style={[styles.meta, 'color' in item && { color: item.color }]}>{item.text}</Text>
          </Fragment>
        ))}
      </View>
      {(certification || network) && (
        <View style={styles.items}>
          {certification && <FactBadge text={certification} />}
          {network && <NetworkBadge {...network} />}
        </View>
      )}
      {genres !== '' && (
        <Text style={[styles.meta, { textAlign }]} numberOfLines={1}>
          {genres}
        </Text>
      )}
      {details.overview && <Synopsis text={details.overview} />}
    </View>
  );
}

/** As high as the facts of most titles, so that little moves when they come. */
function FactsSkeleton() {
  return (
    <View style={styles.skeleton}>
      <Skeleton width="70%" height={12} style={styles.bone} />
      <Skeleton width={54} height={20} style={styles.bone} />
      <Skeleton width="95%" height={11} style={styles.bone} />
      <Skeleton width="88%" height={11} style={styles.bone} />
      <Skeleton width="60%" height={11} style={styles.bone} />
    </View>
  );
}

/** A short fact in a frame, on the darkened backdrop. */
function FactBadge({ text }: { text: string }) {
  return (
    <Text style={styles.badge} numberOfLines={1}>
      {text}
    </Text>
  );
}

type NetworkBadgeProps = { name: string; logo_path?: string | null };

const HEIGHT = 15;
const USUAL_SHAPE = 3;
const WIDEST = 120;

/** Who shows a series: its logo, or its name where there is none. */
function NetworkBadge({ name, logo_path: logo }: NetworkBadgeProps) {
  const [shape, setShape] = useState<number | null>(null);
  const [isMissing, setMissing] = useState(false);
  if (!logo || isMissing) return <FactBadge text={name} />;
  return (
    // Its width is known once it is there.
    <View style={[styles.networkBadge, !shape && styles.unseen]}>
      <Image
        source={posterUrl(logo, 'w92')}
        accessibilityLabel={name}
        cachePolicy="memory-disk"
        contentFit="contain"
        onError={() => setMissing(true)}
        onLoad={({ source }) => setShape(source.width / source.height || USUAL_SHAPE)}
        style={{ height: HEIGHT, width: Math.min(WIDEST, HEIGHT * (shape ?? USUAL_SHAPE)) }}
      />
    </View>
  );
}

/** Only a longer text than this is cut to three lines. */
const SHORT = 160;

/** What a title is about; a long text opens on demand. */
function Synopsis({ text }: { text: string }) {
  const { textAlign } = useI18nLayout();
  const [expanded, setExpanded] = useState(false);
  const isLong = text.length > SHORT;
  return (
    <View style={styles.synopsis}>
      <Text
        style={[styles.text, { textAlign }]}
        numberOfLines={isLong && !expanded ? 3 : undefined}
      >
        {text}
      </Text>
      {isLong && (
        <PressableScale
          accessibilityRole="button"
          accessibilityState={{ expanded }}
          hitSlop={10}
          onPress={() => {
            animateListChange();
            setExpanded(!expanded);
          }}
          style={styles.toggle}
        >
          <Text style={styles.toggleLabel}>{expanded ? 'Less' : 'More'}</Text>
          <Ionicons name={expanded ? 'chevron-up' : 'chevron-down'} size={13} color={MUTED} />
        </PressableScale>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  facts: { flex: 1, gap: 8 },
  title: { fontSize: 21, lineHeight: 27, fontWeight: '800', color: '#FFFFFF' },
  lines: { gap: 7 },
  skeleton: { gap: 9 },
  bone: { backgroundColor: 'rgba(255,255,255,0.16)' },
  items: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, rowGap: 2 },
  meta: { fontSize: 12.5, lineHeight: 18, fontWeight: '600', color: MUTED },
  badge: {
    paddingHorizontal: 7,
    paddingVertical: 2,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.22)',
    borderRadius: 6,
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '700',
    color: '#FFFFFF',
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
  // Most networks draw their logos for a light ground.
  networkBadge: {
    paddingHorizontal: 7,
    paddingVertical: 3,
    borderRadius: 6,
    backgroundColor: 'rgba(255,255,255,0.9)',
  },
  unseen: { opacity: 0 },
  synopsis: { alignItems: 'flex-start', gap: 4 },
  text: { alignSelf: 'stretch', fontSize: 12.5, lineHeight: 18, color: MUTED },
  toggle: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  toggleLabel: { fontSize: 12.5, lineHeight: 18, fontWeight: '700', color: MUTED },
});
