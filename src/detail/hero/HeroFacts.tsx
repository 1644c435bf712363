import { Fragment, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { genreNames } from '@/catalog/genreNames';
import { posterUrl } from '@/catalog/images';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { MediaType } from '@/core/backend/database';
import { yearOf } from '@/core/values/calendarDay';
import { localizedTvStatus } from '@/detail/statusLabels';
import { useTranslation } from '@/i18n/useTranslation';
import { touchSlop } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { CrossFade } from '@/ui/motion/CrossFade';
import { animateListChange } from '@/ui/motion/motion';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { Text, type TextProps } from '@/ui/Text';
import { darkColors } from '@/ui/theme/theme';

import { getCertification } from './certification';

/** The muted white of everything but the name. */
const MUTED = 'rgba(255,255,255,0.78)';

const STATUS_COLORS = { success: darkColors.success, danger: darkColors.danger, gray: MUTED };

type Props = {
  /** Null until a name is known. */
  title: string | null;
  mediaType: MediaType;
  details: TmdbTitleDetails | null;
  isLoading: boolean;
};

/** Name and facts of a title. They lie on the darkened backdrop, so they look the same in both themes. */
export function HeroFacts({ title, mediaType, details, isLoading }: Props) {
  return (
    <View style={styles.facts}>
      {title ? (
        <Text size={21} weight="800" color="#FFFFFF" numberOfLines={3} heading={1}>
          {title}
        </Text>
      ) : (
        isLoading && (
          <View style={styles.lines}>
            <Skeleton width="90%" height={20} style={styles.placeholder} />
            <Skeleton width="55%" height={20} style={styles.placeholder} />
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
  const { t, language } = useTranslation();
  const isMovie = mediaType === 'movie';
  const year = yearOf(details.first_air_date || details.release_date);
  const status = isMovie ? null : localizedTvStatus(t, details.status);
  const seasons = isMovie ? 0 : details.number_of_seasons;
  const runtime = isMovie ? details.runtime : 0;
  const items = [
    status && { text: status.label, color: STATUS_COLORS[status.tone] },
    seasons && { text: t('watchlist.status.seasons.count', { count: seasons }) },
    runtime && { text: `${runtime} ${t('showDetail.about.min')}` },
  ].filter((item) => item != null && item !== 0);
  const certification = getCertification(details, mediaType);
  const network = details.networks?.[0];
  const genres = genreNames(details, language).join(', ');

  return (
    <View style={styles.lines}>
      <View style={styles.items}>
        {year && <Fact>{year}</Fact>}
        {items.map((item) => (
          <Fragment key={item.text}>
            <Fact aria-hidden>•</Fact>
            <Fact color={item.color}>{item.text}</Fact>
          </Fragment>
        ))}
      </View>
      {(certification || network) && (
        <View style={styles.items}>
          {certification && <FactBadge text={certification} />}
          {network && <NetworkBadge {...network} />}
        </View>
      )}
      {genres !== '' && <Fact numberOfLines={1}>{genres}</Fact>}
      {details.overview && <Synopsis text={details.overview} />}
    </View>
  );
}

function Fact({ color = MUTED, ...text }: TextProps) {
  return <Text size={12.5} weight="600" color={color} style={styles.meta} {...text} />;
}

/** About as high as the real facts, to limit the layout shift. */
function FactsSkeleton() {
  return (
    <View style={styles.skeleton}>
      <Skeleton width="70%" height={12} style={styles.placeholder} />
      <Skeleton width={54} height={20} style={styles.placeholder} />
      <Skeleton width="95%" height={11} style={styles.placeholder} />
      <Skeleton width="88%" height={11} style={styles.placeholder} />
      <Skeleton width="60%" height={11} style={styles.placeholder} />
    </View>
  );
}

/** A short fact in a frame, on the darkened backdrop. */
function FactBadge({ text }: { text: string }) {
  return (
    <Text size={11} weight="700" color="#FFFFFF" style={styles.badge} numberOfLines={1}>
      {text}
    </Text>
  );
}

type NetworkBadgeProps = { name: string; logo_path?: string | null };

const LOGO_HEIGHT = 15;
const DEFAULT_RATIO = 3;
const MAX_LOGO_WIDTH = 120;

/** The network's logo, or its name without one. */
function NetworkBadge({ name, logo_path: logo }: NetworkBadgeProps) {
  const [ratio, setRatio] = useState<number | null>(null);
  const [isMissing, setMissing] = useState(false);
  if (!logo || isMissing) return <FactBadge text={name} />;
  return (
    // Hidden until loaded, when its width is known.
    <View style={[styles.networkBadge, !ratio && styles.hidden]}>
      <FrameImage
        source={posterUrl(logo, 'w92')}
        alt={name}
        transition={0}
        contentFit="contain"
        onError={() => setMissing(true)}
        onLoad={({ source }) => setRatio(source.width / source.height || DEFAULT_RATIO)}
        style={{
          height: LOGO_HEIGHT,
          width: Math.min(MAX_LOGO_WIDTH, LOGO_HEIGHT * (ratio ?? DEFAULT_RATIO)),
        }}
      />
    </View>
  );
}

/** A longer text is cut to three lines. */
const MAX_UNCLAMPED_LENGTH = 160;

/** The overview; a long one expands on tap. */
function Synopsis({ text }: { text: string }) {
  const [expanded, setExpanded] = useState(false);
  const isLong = text.length > MAX_UNCLAMPED_LENGTH;
  return (
    <View style={styles.synopsis}>
      <Text
        size={12.5}
        weight="400"
        color={MUTED}
        style={styles.text}
        numberOfLines={isLong && !expanded ? 3 : undefined}
      >
        {text}
      </Text>
      {isLong && (
        <PressableScale
          accessibilityRole="button"
          accessibilityState={{ expanded }}
          hitSlop={touchSlop(18, 40)}
          onPress={() => {
            animateListChange();
            setExpanded(!expanded);
          }}
          style={styles.toggle}
        >
          <Text size={12.5} weight="700" color={MUTED} style={styles.toggleLabel}>
            {expanded ? 'Less' : 'More'}
          </Text>
          <Icon name={expanded ? 'chevron-up' : 'chevron-down'} size={13} color={MUTED} />
        </PressableScale>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  facts: { flex: 1, gap: 8 },
  lines: { gap: 7 },
  skeleton: { gap: 9 },
  placeholder: { backgroundColor: 'rgba(255,255,255,0.16)' },
  items: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, rowGap: 2 },
  meta: { lineHeight: 18 },
  badge: {
    paddingHorizontal: 7,
    paddingVertical: 2,
    overflow: 'hidden',
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.22)',
    borderRadius: 6,
    lineHeight: 15,
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
  // Most networks design their logos for a light background.
  networkBadge: {
    paddingHorizontal: 7,
    paddingVertical: 3,
    borderRadius: 6,
    backgroundColor: 'rgba(255,255,255,0.9)',
  },
  hidden: { opacity: 0 },
  synopsis: { alignItems: 'flex-start', gap: 4 },
  text: { alignSelf: 'stretch', lineHeight: 18 },
  toggle: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  toggleLabel: { lineHeight: 18 },
});
