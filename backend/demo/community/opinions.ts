import { mapReaders, yesterdaysViewers } from './busy.ts';
import type { Tracked } from './libraries.ts';
import { community } from './members.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import { between, hash, pick, pickSome, share } from '../catalogue/random.ts';
import { comment, feedback, review } from '../opinions/opinions.ts';
import { compassThoughts, filmComments, reviewTexts, seriesComments } from '../opinions/phrases.ts';
import type { Rows } from '../rows.ts';

type Reviews = NonNullable<Rows['reviews']>;

/** Titles of which nobody but Mina and these four has said anything. */
const SON_REVIEWS: [member: string, days: number, score: number, body?: string][] = [
  ['nadia_w', 140, 8, 'Better than the first one, because it is allowed to be angry.'],
  ['member30', 92, 9, 'My father worked with glass. They got the silence right.'],
  ['tessa_r', 61, 6, 'Handsome and well meant. I missed the old man.'],
  ['omid_film', 30, 8],
];

const WITHOUT_VOTES = 'F31';
/** Their titles have scores, but no written review. */
const ONLY_SCORES = ['F22', 'S26'];
const FEWEST_VOTES = 3;
const MOST_VOTES = 9;

/** Scores and reviews: of half of what members finished, and a few for every title placed by hand. */
export function communityReviews(
  catalogue: Catalogue,
  libraries: Map<string, Tracked[]>,
  others: Reviews,
): Reviews {
  const { start } = catalogue;
  const son = catalogue.byLabel('F20');
  const votes = new Map<string, number>();
  const keyOf = (title: Pick<AnyTitle, 'mediaType' | 'id'>) => `${title.mediaType}:${title.id}`;
  const count = (key: string) => votes.set(key, (votes.get(key) ?? 0) + 1);
  for (const row of others) if (row.score) count(`${row.media_type}:${row.tmdb_id}`);

  const given = new Set<string>();
  const vote = (member: string, title: AnyTitle) => {
    count(keyOf(title));
    given.add(`${member} ${keyOf(title)}`);
    const hasText = !ONLY_SCORES.includes(title.label) && hash('text', member, title.id) % 4 === 0;
    return review(start, {
      member,
      title,
      days: between(2, 300, 'review', member, title.id),
      score: 6 + Math.floor(5 * share('score', title.id, member) ** 1.2),
      body: hasText ? pick(reviewTexts, 'review', title.id, member) : undefined,
    });
  };

  const scored = [...libraries].flatMap(([member, tracked]) => {
    const finished = tracked
      .filter(({ title, part }) => part === 1 && title !== son && title.label !== WITHOUT_VOTES)
      .map(({ title }) => ({ title, votes: votes.get(keyOf(title)) ?? 0 }))
      .filter((entry) => entry.title.group !== 'placed' || entry.votes < MOST_VOTES)
      // Recommendations need votes for every title of the pool.
      .sort((one, other) => urgency(other) - urgency(one) || one.votes - other.votes);
    const half = Math.ceil(finished.length / 2);
    return finished.slice(0, half).map(({ title }) => vote(member, title));
  });

  const placed = [...catalogue.filmsOf('placed'), ...catalogue.seriesOf('placed')];
  const added = placed.flatMap((title) => {
    if (title === son || title.label === WITHOUT_VOTES) return [];
    const wanted = between(FEWEST_VOTES, MOST_VOTES - 2, 'votes', title.mediaType, title.id);
    const missing = wanted - (votes.get(keyOf(title)) ?? 0);
    return pickSome(community, community.length, 'voters', title.id, title.mediaType)
      .filter((member) => !given.has(`${member} ${keyOf(title)}`))
      .slice(0, Math.max(0, missing))
      .map((member) => vote(member, title));
  });
  const ofTheSon = SON_REVIEWS.map(([member, days, score, body]) =>
    review(start, { member, title: son, days, score, body }),
  );
  return [...scored, ...added, ...ofTheSon];
}

function urgency({ title, votes }: { title: AnyTitle; votes: number }): number {
  return title.mood ? Math.max(0, FEWEST_VOTES - votes) : 0;
}

/** This week's feedback: a rated episode, and thoughts on a much-discussed series. */
export function communityFeedback(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const tidewater = catalogue.byLabel('S01');
  const compass = catalogue.byLabel('S30');
  const thoughts = mapReaders.map((member, index) => {
    const position = { season: 1, episode: 5 - (index % 2) };
    const said = { member, title: compass, days: 1 + (index % 3), ...position };
    return { said, posted: comment(start, { ...said, body: compassThoughts[index]! }) };
  });
  return {
    comments: thoughts.map(({ posted }) => posted),
    episode_activity: [
      ...yesterdaysViewers.slice(0, 7).map((member, index) =>
        feedback(start, {
          ...{ member, title: tidewater, season: 2, episode: 5, days: 1 },
          rating: [10, 9, 9, 8, 10, 9, 7][index]!,
          emotions: index % 2 ? ['shocking'] : ['intense', 'unexpected'],
        }),
      ),
      ...thoughts.map(({ said, posted }, index) =>
        feedback(start, {
          ...said,
          rating: 8 + (index % 3),
          thought: posted.body,
          publicComment: posted.id,
        }),
      ),
    ],
  };
}

/** S01 and S30 have discussions of their own. */
const DISCUSSED = ['S01', 'S30'];
const MOST_COMMENTS = 5;

/** A few comments on the titles placed by hand, older than a week. */
export function communityComments(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const placed = [...catalogue.filmsOf('placed'), ...catalogue.seriesOf('placed')];
  return {
    comments: placed
      .filter(({ label, ratings }) => ratings && !DISCUSSED.includes(label))
      .flatMap((title) => {
        const phrases = title.mediaType === 'movie' ? filmComments : seriesComments;
        const count = between(0, MOST_COMMENTS, 'comments', title.mediaType, title.id);
        const bodies = pickSome(phrases, count, 'comment', title.mediaType, title.id);
        const members = pickSome(community, count, 'commenter', title.mediaType, title.id);
        return bodies.map((body, index) =>
          comment(start, {
            ...{ member: members[index]!, title, body },
            days: between(8, 200, 'comment', title.id, index),
          }),
        );
      }),
  };
}
