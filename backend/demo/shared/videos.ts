import type { NewRow } from '@/core/backend/database';

import type { Catalogue } from '../catalogue/catalogue.ts';
import { uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

type Video = {
  label: string;
  category: string;
  name: string;
  /** Days before the start on which it was added. */
  days: number;
  isHome?: boolean;
  fields?: Partial<NewRow<'featured_videos'>>;
};

/** Fifteen videos; three of them are newer than Mina's last visit. */
function featured(start: Date): Video[] {
  const trailer = { category: 'trailer', name: 'Official Trailer' };
  return [
    { label: 'F05', ...trailer, days: 1, isHome: true, fields: { pin_featured: true } },
    { label: 'S01', category: 'teaser', name: 'The Rest of the Season', days: 2, isHome: true },
    { label: 'F04', ...trailer, days: 4, isHome: true },
    {
      ...{ label: 'F08', ...trailer, days: 6, isHome: true },
      fields: { featured: true, featured_order: 1 },
    },
    { label: 'S13', category: 'teaser', name: 'First Look', days: 6, isHome: true },
    { label: 'S06', category: 'clip', name: 'The Bell', days: 6, isHome: true },
    { label: 'F03', category: 'featurette', name: 'How to Draw a Shark', days: 11, isHome: true },
    {
      ...{ label: 'F32', ...trailer, days: 15, isHome: true },
      fields: { featured_until: daysAgo(start, 3) },
    },
    {
      label: 'S07',
      category: 'behind_scenes',
      name: 'The Sound of Static',
      days: 19,
      isHome: true,
    },
    { label: 'F02', category: 'opening_scene', name: 'The First Five Minutes', days: 24 },
    { label: 'F06', ...trailer, days: 31, fields: { duration: null } },
    { label: 'S09', category: 'clip', name: 'The Teapot', days: 37, fields: { duration: 125 } },
    { label: 'F07', category: 'teaser', name: 'Tune In', days: 45 },
    { label: 'S30', category: 'featurette', name: 'Drawing the Map', days: 52 },
    { label: 'F09', ...trailer, days: 58, fields: { is_active: false } },
  ];
}

export function videoRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  return {
    featured_videos: featured(start).map((video, index) => {
      const title = catalogue.byLabel(video.label);
      // The catalogue's own videos of a title count from 1.
      const key = `v${title.mediaType === 'tv' ? 's' : 'f'}${title.id}-9`;
      return {
        id: uuid('video', key),
        tmdb_id: title.id,
        media_type: title.mediaType,
        ...youtube(key),
        title: `${title.name} | ${video.name}`,
        category: video.category,
        published_at: daysAgo(start, video.days, 5),
        published_channel: 'Vondrel Trailers',
        duration: 64 + index * 11,
        poster_path: title.posterPath,
        backdrop_path: title.backdropPath,
        display_on_home: video.isHome ?? false,
        created_at: daysAgo(start, video.days, 30),
        ...video.fields,
      };
    }),
    featured_videos_needs_review: openReviews(catalogue),
  };
}

function youtube(key: string) {
  return {
    youtube_key: key,
    youtube_url: `https://www.youtube.com/watch?v=${key}`,
    // The server puts its own address before this path at each start.
    thumbnail_url: `/images/yt/vi/${key}/hqdefault.jpg`,
  };
}

/** One video with five candidates, one that fits nothing. */
function openReviews(catalogue: Catalogue): NonNullable<Rows['featured_videos_needs_review']> {
  const { start } = catalogue;
  const candidates = (['F19', 'F20', 'F29', 'F10', 'F14'] as const).map((label, index) => {
    const { id, mediaType, name } = catalogue.byLabel(label);
    return { tmdb_id: id, media_type: mediaType, title: name, score: 0.64 - index * 0.09 };
  });
  const common = { published_at: daysAgo(start, 8), category: 'trailer', duration: 96 };
  return [
    {
      ...common,
      ...youtube('demoOpen001'),
      id: uuid('open review', 1),
      raw_title: 'THE GLASSMAKER (2020?) trailer remaster',
      channel_title: 'Old Reels',
      reason: 'low_confidence',
      candidate_matches: candidates,
      created_at: daysAgo(start, 7),
    },
    {
      ...common,
      ...youtube('demoOpen002'),
      id: uuid('open review', 2),
      raw_title: 'Top 10 boats in cinema',
      channel_title: 'Harbour Talk',
      reason: 'no_tmdb_match',
      candidate_matches: [],
      created_at: daysAgo(start, 5),
    },
  ];
}
