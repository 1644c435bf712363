/*
 * Defines the curated lists and turns them into rows for the lists and their titles. officialLists
 * picks the titles by rules over the catalogue, such as genre, language or rating, and
 * officialListRows adds ids and positions. The order of the definitions and of the titles within
 * them is what members' positions are made from. Lists are returned before their items, because
 * the items refer to them.
 */
import type { Catalogue } from '../catalogue/catalogue.ts';
import { byPopularity, type AnyTitle } from '../catalogue/lists.ts';
import { hash } from '../catalogue/random.ts';
import { uuid } from '../ids.ts';
import type { Rows } from '../rows.ts';

type Official = {
  title: string;
  description: string;
  category: string;
  slug?: string;
  /**
   * In display order: the first title gets position 1.
   */
  from: AnyTitle[];
  /**
   * Stored the other way round as is_enabled, so a list that omits it is on.
   */
  isOff?: boolean;
};

/** The curated lists, which follow those of every project. */
export function officialListRows(catalogue: Catalogue): Rows {
  // Positions run from 101 in the order of the definitions. Ids come from the title, so titles
  // must differ, and renaming a list changes its id and those of its items.
  const lists = officialLists(catalogue).map((list, index) => ({
    ...list,
    id: uuid('official list', list.title),
    position: 101 + index,
  }));
  // `from` is taken out because it feeds the items table and must not reach the insert as a
  // column. A missing slug becomes null.
  return {
    official_lists: lists.map(({ from: _, isOff = false, slug = null, ...list }) => ({
      ...list,
      slug,
      is_enabled: !isOff,
    })),
    official_list_items: lists.flatMap(({ id, from }) =>
      from.map((title, index) => ({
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
  // Titles without votes or a poster are dropped here for the lists made with `best`. The anime
  // list reads the catalogue directly and so skips this test.
  const titles = [...catalogue.films, ...catalogue.allSeries].filter(
    ({ voteCount, posterPath }) => voteCount > 0 && posterPath,
  );
  // The filter makes a new array, so sorting doesn't disturb `titles` for the next list. A title
  // without a rating scores 0 and sinks to the end, but it still gets in when fewer than `count`
  // others fit. Equal scores keep catalogue order, films before series.
  const best = (
    count: number,
    fits: (title: AnyTitle) => boolean,
    score: (title: AnyTitle) => number = ({ ratings }) => ratings?.imdbRating ?? 0,
  ) =>
    titles
      .filter(fits)
      .sort((a, b) => score(b) - score(a))
      .slice(0, count);
  // One matching genre is enough.
  const tense = ({ genres }: AnyTitle) =>
    genres.some((genre) => ['thriller', 'crime', 'mystery', 'horror'].includes(genre));
  const isAnime = ({ language, genres, mediaType }: AnyTitle) =>
    mediaType === 'tv' && language === 'ja' && genres.includes('animation');

  // The counts are limits, not promises: the film chart holds at most 60 titles, and fewer if
  // fewer fit. The lantern winners are ordered by a hash of the id, so their ratings play no part.
  return [
    {
      title: 'Edge of the Seat',
      description: 'For evenings on which nobody wants to blink.',
      category: 'genre',
      from: best(45, tense),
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
      title: 'Hidden Gems',
      description: 'Few have seen them, and nobody has regretted it.',
      category: 'editorial',
      from: best(16, ({ voteCount }) => voteCount < 200),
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
      title: 'Winter Classics',
      description: 'Back when it snows.',
      category: 'seasonal',
      isOff: true,
      from: best(10, ({ genres }) => genres.includes('family')),
    },
  ];
}
