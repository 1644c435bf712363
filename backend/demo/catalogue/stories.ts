import type { GenreKey } from './genres.ts';
import { pick } from './random.ts';
import { characters, endings, events, people } from './tables/storyWords.ts';

type Story = { overview: string; overviewFa: string };

const LIGHT = new Set<GenreKey>(['comedy', 'family', 'animation', 'reality']);
const DARK = new Set<GenreKey>([
  ...(['crime', 'mystery', 'thriller', 'horror', 'scifi', 'war', 'action', 'western'] as const),
]);

/** Two neutral sentences in both languages. */
export function storyOf(genres: GenreKey[], ...parts: (string | number)[]): Story {
  const main = genres[0] ?? 'drama';
  const tone = LIGHT.has(main) ? 'light' : DARK.has(main) ? 'dark' : 'warm';
  const who = pick(people, 'who', ...parts);
  const what = pick(events, 'what', ...parts);
  const end = pick(endings[tone], 'end', ...parts);
  return {
    overview: `${who[0]} ${what[0]}. ${end[0]}`,
    overviewFa: `${who[1]} ${what[1]}. ${end[1]}`,
  };
}

/** The name of a role, by the gender that TMDB counts as 1 for women and 2 for men. */
export function characterName(gender: 1 | 2, ...parts: (string | number)[]): string {
  const first = pick(gender === 1 ? characters.w : characters.m, 'first', ...parts);
  return `${first} ${pick(characters.last, 'last', ...parts)}`;
}
