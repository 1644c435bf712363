/*
 * Holds the whole discussion of S01 as data and turns it into comments and likes. The comments are
 * grouped by scope: title, season or episode. tidewaterRows flattens the groups, gives replies the
 * id of the comment they answer, and then finds the liked comments by their place in the result.
 * The order of the data therefore matters as much as its content.
 */
import { comment } from './opinions.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import { memberId } from '../ids.ts';
import type { Rows } from '../rows.ts';

/** Who, how many days ago, what; then the replies. */
type Said = [member: string, days: number, body: string, replies?: Said[]];

/**
 * Used twice: as a comment in the discussion and as the thought in minaOpinions, which works out
 * the comment's id from this text. One constant keeps the two linked.
 */
export const FIRST_THOUGHT =
  'The first ten minutes have no dialogue at all, and I still knew exactly who was lying.';

/** The series that everybody talks about: 38 comments over all its scopes. */
const discussion: { season?: number; episode?: number; said: Said[] }[] = [
  {
    said: [
      ['demo', 64, 'Best thing on TV with a ferry timetable in it.'],
      ['leo_parsa', 120, 'If you stop after two episodes you have seen a different, worse show.'],
      ['member30', 77, 'I never write comments. This one made me.'],
      ['omid_film', 41, 'هر قسمتش مثل یک فیلم کوتاه است.'],
      ['carmen_sol', 9, 'Started it for the harbour, stayed for the paperwork.'],
    ],
  },
  {
    season: 1,
    said: [
      ['demo', 238, 'What a season. The one with the lamp alone would have been worth it.'],
      ['tessa_r', 190, 'Episode 4 drags a little, everything after it pays that back.'],
      ['pieter_vd', 88, 'Watched it twice. The second time the uncle is a different person.'],
    ],
  },
  {
    season: 1,
    episode: 1,
    said: [
      [
        'leo_parsa',
        300,
        'Did anybody else pause on the noticeboard? Half the season is written on it.',
        [
          ['demo', 298, 'I did! Third card from the left, and I still missed it.'],
          ['nadia_w', 270, 'Now I have to start over. Thank you, I think.'],
        ],
      ],
      ['demo', 324, FIRST_THOUGHT],
      ['nadia_w', 288, 'That last shot of the quay. No music, just rope.'],
      ['ava_lin', 261, 'Everyone in this town owns the same coat and I want it.'],
      [
        'kofi_b',
        244,
        'Calling it now: the harbour master knows.',
        [
          ['jun_ito', 240, 'Everybody knows. That is the whole point.'],
          ['demo', 233, 'Coming back to say that this aged very well.'],
          ['kofi_b', 231, 'I accept flowers and apologies.'],
        ],
      ],
      ['jun_ito', 230, 'Slow in the best way.'],
      ['carmen_sol', 214, 'My mother walked in, sat down and did not leave for ten episodes.'],
      ['bjorn_h', 202, 'As somebody from a small harbour: the gulls are right, the boats are not.'],
      ['shirin_m', 180, 'سکانس اول را سه بار دیدم.'],
      ['pieter_vd', 171, 'The accent coach deserves a prize.'],
      ['tessa_r', 160, 'I did not like the sister at first. I do now.'],
      ['amara_o', 122, 'They explain nothing and I understood everything.'],
      [
        'luca_serra',
        101,
        'Is it normal that I am more afraid of the accountant than of the murderer?',
        [
          ['minji_k', 99, 'Completely normal.'],
          ['hugo_film', 97, 'He is the only one who sleeps well. Think about it.'],
        ],
      ],
      ['minji_k', 90, 'Good pilot, great second half.'],
      ['hugo_film', 72, 'Somebody finally lit a night scene so that I can see it.'],
      ['yara_n', 60, 'The tea going cold on the table told me more than the dialogue.'],
      ['tomasz_k', 33, 'Late to this. Cancel my weekend.'],
    ],
  },
  { season: 1, episode: 10, said: [['avaxlin', 131, 'I clapped. Alone. On a train.']] },
  {
    season: 2,
    episode: 1,
    said: [
      ['nadia_w', 26, 'A year of waiting and they open with a school play. Perfect.'],
      ['reza_t', 20, 'New titles, same goosebumps.'],
    ],
  },
  {
    season: 2,
    episode: 5,
    said: [
      ['leo_parsa', 1, 'NO. No no no. Nobody talk to me until next week.'],
      ['priya_s', 1, 'That phone call. I had to stand up.'],
      ['mateo_rv', 1, 'I said it would be the ferry. I said it in episode one.'],
    ],
  },
];

/** Who likes which of the comments on the first episode, by their place there. */
const LIKES: [member: string, comment: number][] = [
  ...(['demo', 'ava_lin', 'friend'] as const).map((member): [string, number] => [member, 0]),
  ...(['leo_parsa', 'nadia_w', 'kofi_b'] as const).map((member): [string, number] => [member, 1]),
  ...(['tessa_r', 'omid_film'] as const).map((member): [string, number] => [member, 4]),
  ['jun_ito', 12],
];

/**
 * Each member's texts must differ across the whole discussion, because the id of a comment is made
 * of member, title and text, without the scope.
 */
export function tidewaterRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const title = catalogue.byLabel('S01');
  // What remains besides said is the scope. For the first group it is empty, so comment fills in
  // null for season and episode.
  const comments = discussion.flatMap(({ said, ...place }) =>
    said.flatMap(([member, days, body, replies = []]) => {
      // Built before its replies, since they need its id as their parent.
      const first = comment(start, { member, title, days, body, ...place });
      // Replies take the scope of their parent, so they show up in the same place. The type allows
      // replies to replies, but only the first level is read here: a fourth element in a reply
      // would be dropped.
      const answers = replies.map(([replier, ago, reply]) =>
        comment(start, {
          ...{ member: replier, title, days: ago, body: reply, parent: first.id },
          ...place,
        }),
      );
      // The parent goes first, so that no reply stands before the comment it refers to.
      return [first, ...answers];
    }),
  );
  // The numbers in LIKES count only top-level comments on the first episode, from 0 and in the
  // order of the data. Place 1 is FIRST_THOUGHT, 4 is the guess about the harbour master and 12
  // the question about the accountant. Without the check on parent_id, place 1 would be the first
  // reply to the noticeboard comment. A new comment belongs at the end of that group, or the later
  // places shift.
  const onFirst = comments.filter((c) => c.season === 1 && c.episode === 1 && !c.parent_id);
  // A place beyond the last top-level comment would make the lookup of its id throw.
  return {
    comments,
    comment_likes: LIKES.map(([member, place]) => ({
      comment_id: onFirst[place]!.id,
      user_id: memberId(member),
    })),
  };
}
