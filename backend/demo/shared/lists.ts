import type { NewRow } from '@/core/database';

import type { Catalogue } from '../catalogue/catalogue.ts';
import { byPopularity, type AnyTitle } from '../catalogue/lists.ts';
import { hash } from '../catalogue/random.ts';
import { uuid } from '../ids.ts';
import type { Rows } from '../rows.ts';

type Config = NewRow<'official_lists'>['provider_config'];
type Official = {
  title: string;
  description: string;
  category: string;
  slug?: string;
  /** The titles themselves, or what to ask TMDB for. */
  from: AnyTitle[] | Config;
  isOff?: boolean;
};

/** The curated lists, in their order. */
export function officialListRows(catalogue: Catalogue): Rows {
  const lists = officialLists(catalogue).map((list, index) => ({
    ...list,
    id: uuid('official list', list.title),
    position: index + 1,
  }));
  return {
    official_lists: lists.map(({ from, isOff = false, slug = null, ...list }) => ({
      ...list,
      slug,
      content_provider: Array.isArray(from) ? 'database' : 'tmdb',
      provider_config: Array.isArray(from) ? {} : from,
      is_enabled: !isOff,
    })),
    official_list_items: lists.flatMap(({ id, from }) =>
      (Array.isArray(from) ? (from as AnyTitle[]) : []).map((title, index) => ({
        id: uuid('official title', id, title.mediaType, title.id),
        official_list_id: id,
        tmdb_id: title.id,
        media_type: title.mediaType,
        title: title.name,
        poster_path: title.posterPath,
        position: index + 1,
      })),
    ),
  };
}

function officialLists(catalogue: Catalogue): Official[] {
  const titles = [...catalogue.films, ...catalogue.allSeries].filter(
    ({ voteCount, posterPath }) => voteCount > 0 && posterPath,
  );
  const best = (
    count: number,
    fits: (title: AnyTitle) => boolean,
    score: (title: AnyTitle) => number = ({ ratings }) => ratings?.imdbRating ?? 0,
  ) =>
    titles
      .filter(fits)
      .sort((a, b) => score(b) - score(a))
      .slice(0, count);
  const tense = ({ genres }: AnyTitle) =>
    genres.some((genre) => ['thriller', 'crime', 'mystery', 'horror'].includes(genre));
  const isAnime = ({ language, genres, mediaType }: AnyTitle) =>
    mediaType === 'tv' && language === 'ja' && genres.includes('animation');
  const discover = (mediaType: string, params: Record<string, string>): Config => ({
    source: 'discover',
    mediaType,
    params,
  });
  const popular = (mediaType: string): Config => ({
    source: 'list',
    mediaType,
    listType: 'popular',
  });

  return [
    {
      title: 'Edge of the Seat',
      description: 'For evenings on which nobody wants to blink.',
      category: 'genre',
      from: best(45, tense),
    },
    {
      title: 'Comedies That Age Well',
      description: 'Still funny, whatever the haircuts.',
      category: 'genre',
      from: discover('movie', { with_genres: '35', sort_by: 'vote_average.desc' }),
    },
    {
      title: 'Best on Netflix',
      description: 'What is worth opening it for.',
      category: 'streaming',
      from: discover('movie', {
        with_watch_providers: '8',
        watch_region: 'US',
        sort_by: 'popularity.desc',
      }),
    },
    {
      title: 'Golden Lantern Winners',
      description: 'Every film that took the lantern home.',
      category: 'awards',
      from: best(
        12,
        ({ mediaType, genres }) => mediaType === 'movie' && genres.includes('drama'),
        ({ id }) => hash('lantern', id),
      ),
    },
    {
      title: 'Best Anime Series',
      description: 'From quiet kitchens to flying cities.',
      category: 'genre',
      slug: 'best-anime-series',
      from: catalogue.allSeries.filter(isAnime).sort(byPopularity).slice(0, 16),
    },
    {
      title: 'Popular K-Drama',
      description: 'What everybody is crying about this month.',
      category: 'live',
      slug: 'popular-kdrama',
      from: best(12, ({ mediaType, language }) => mediaType === 'tv' && language === 'ko'),
    },
    {
      title: 'Seasonal Anime',
      description: 'New this season.',
      category: 'seasonal',
      slug: 'seasonal-anime',
      from: catalogue.anime.flatMap(({ id, tmdbId }) =>
        id > 210_100 && tmdbId ? catalogue.series(tmdbId)! : [],
      ),
    },
    {
      title: 'Trending This Week',
      description: 'Films and series that everybody opens.',
      category: 'live',
      from: { source: 'trending', mediaType: 'all', window: 'week' },
    },
    {
      title: 'IMDb Top 250 Movies',
      description: 'The highest rated films.',
      category: 'charts',
      slug: 'imdb-top-250-movies',
      from: best(60, ({ mediaType }) => mediaType === 'movie'),
    },
    {
      title: 'IMDb Top 250 TV',
      description: 'The highest rated series.',
      category: 'charts',
      slug: 'imdb-top-250-tv',
      from: best(40, ({ mediaType }) => mediaType === 'tv'),
    },
    {
      title: 'Most Popular Movies',
      description: 'What people look up right now.',
      category: 'charts',
      slug: 'imdb-most-popular-movies',
      from: popular('movie'),
    },
    {
      title: 'Most Popular TV',
      description: 'What people look up right now.',
      category: 'charts',
      slug: 'imdb-most-popular-tv',
      from: popular('tv'),
    },
    {
      title: 'Certified Fresh',
      description: 'The critics agree for once.',
      category: 'charts',
      slug: 'certified-fresh',
      from: best(
        20,
        () => true,
        ({ ratings }) => ratings?.rtCritic ?? 0,
      ),
    },
    {
      title: 'Best Documentaries',
      description: 'True, and better than made up.',
      category: 'genre',
      slug: 'best-documentaries',
      from: discover('movie', { with_genres: '99', sort_by: 'popularity.desc' }),
    },
    {
      title: 'Winter Classics',
      description: 'Back when it snows.',
      category: 'seasonal',
      isOff: true,
      from: best(10, ({ genres }) => genres.includes('family')),
    },
  ];
}
