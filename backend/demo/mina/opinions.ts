/*
 * Writes down what one member thinks of the titles she has seen: reviews, episode feedback and
 * comments. Small local helpers fix the member and the start and look up titles by label, then
 * hand over to the shared builders. The days are chosen to fit minaFilms and minaSeries, so an
 * opinion does not come before the viewing.
 */
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { Title } from '../catalogue/types.ts';
import { uuid } from '../ids.ts';
import { comment, feedback, review } from '../opinions/opinions.ts';
import { FIRST_THOUGHT } from '../opinions/tidewater.ts';
import type { Rows } from '../rows.ts';

/** The sample import contains this comment too, word for word. */
export const KETTLE_COMMENT = 'Sixty episodes about one kettle, and I would watch sixty more.';

/** Her scores, reviews, feedback and comments; those on S01 are in tidewater.ts. */
export function minaOpinions(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const member = 'demo';
  const title = (label: string) => catalogue.byLabel(label);
  // The score is required here. The review of S16 has a text but no score, so it calls review
  // directly.
  const scored = (label: string, days: number, score: number, body?: string) =>
    review(start, { member, title: title(label), days, score, body });
  // Gives no season or episode, which feedback stores as 0 and 0: the rating then applies to the
  // whole title.
  const rated = (label: string, days: number, rating: number) =>
    feedback(start, { member, title: title(label), days, rating });
  // The position decides the scope. Left out, the comment is on the title; with only a season, as
  // for S23, on that season; with both, on one episode.
  const commented = (
    label: string,
    days: number,
    body: string,
    position: { season?: number; episode?: number } = {},
  ) => comment(start, { member, title: title(label), days, body, ...position });
  // The id is the actor's, while the name is that of the character played. The title must have at
  // least one cast member.
  const lead = ({ cast }: Title) => ({ id: cast[0]!.person.id, name: cast[0]!.character });

  // The feedback on the first episode of S01 calls comment only to learn its id. The row with that
  // id comes from tidewaterRows, which passes the same member, title and FIRST_THOUGHT; if the
  // text differed there, the link would lead nowhere. Each title appears once in reviews, because
  // a review's id is made of member and title.
  return {
    reviews: [
      scored(
        'F19',
        9,
        8,
        'Patient, warm and a little stubborn, like the man it is about. The furnace scenes are the ' +
          'best thing I have seen this year; the last quarter hour explains what the first two ' +
          'hours had already said.',
      ),
      scored(
        'F21',
        19,
        9,
        'A garage, four people, one night. I noticed only at the end that nobody had raised their ' +
          'voice.',
      ),
      scored('F01', 388, 9),
      scored('F20', 12, 7),
      scored('F22', 32, 7),
      scored('F23', 50, 6),
      scored('S17', 149, 10, 'Four episodes, and not one letter too many.'),
      review(start, {
        ...{ member, title: title('S16'), days: 259 },
        body: 'The jokes are from 1998 and so are the phones. I laughed at both.',
      }),
    ],
    episode_activity: [
      rated('S05', 11, 8),
      rated('S07', 30, 9),
      rated('S18', 129, 10),
      rated('S23', 369, 7),
      rated('S28', 179, 8),
      feedback(start, {
        ...{ member, title: title('S01'), season: 1, episode: 1, days: 324, rating: 9 },
        emotions: ['intense', 'brilliant'],
        character: lead(title('S01')),
        thought: FIRST_THOUGHT,
        publicComment: comment(start, {
          ...{ member, title: title('S01'), season: 1, episode: 1, days: 324 },
          body: FIRST_THOUGHT,
        }).id,
      }),
      feedback(start, {
        ...{ member, title: title('S01'), season: 2, episode: 2, days: 1, rating: 8 },
      }),
      feedback(start, {
        ...{ member, title: title('S02'), season: 1, episode: 1, days: 15, rating: 7 },
      }),
      feedback(start, {
        ...{ member, title: title('S09'), season: 1, episode: 8, days: 4, rating: 9 },
        emotions: ['funny', 'heartwarming'],
        character: lead(title('S09')),
        thought: 'The teapot has better timing than most actors.',
        // She deleted the public comment and kept the thought.
        publicComment: uuid('comment taken back'),
      }),
      feedback(start, {
        ...{ member, title: title('S33'), season: 1, episode: 1, days: 71, rating: 6 },
      }),
    ],
    comments: [
      commented('S18', 128, KETTLE_COMMENT),
      commented('S07', 6, 'The hum in the background has been there since season one.', {
        season: 3,
        episode: 5,
      }),
      commented('S03', 3, 'I would like to live in that greenhouse, minus the ghosts.', {
        season: 1,
        episode: 3,
      }),
      commented('S23', 368, 'Every door in this house has a motive.', { season: 1 }),
      commented('F19', 9, 'Stay for the credits, the blower is real.'),
    ],
  };
}
