/*
 * Builds three feedback threads from one member and a single reply from the team. The threads
 * share one helper, and each state is laid over its result by spreading. The reply finds its
 * thread through ANSWERED_THREAD, which is why that id is a constant and not made in place.
 */
import { memberId, uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';

/** The thread with an answer that she has not read yet. */
export const ANSWERED_THREAD = uuid('feedback', 'answered');
/**
 * Answers the report about 10 episodes in a season of 8, so the two texts have to change together.
 */
export const TEAM_ANSWER =
  'Thanks, we found it: specials were counted into the season. The fix comes with the next update.';

/** What she has sent to the team. Inserting a reply raises the other side's unread marker. */
export function minaFeedback(start: Date): Rows {
  const user_id = memberId('demo');
  const thread = (id: string, category: string, days: number, body: string) => ({
    id,
    user_id,
    category,
    body,
    created_at: daysAgo(start, days, 40),
  });
  // Written 4 days ago at 11:40 UTC; the reply follows 1 day ago at 12:40, so the thread reads in
  // the right order.
  const answered = thread(
    ANSWERED_THREAD,
    'bug',
    4,
    'Northbound Nine shows 10 episodes for season 1, but the season has only 8.',
  );
  const planned = thread(
    uuid('feedback', 'planned'),
    'suggestion',
    23,
    'Could I get a reminder an hour before a new episode airs?',
  );
  return {
    user_feedback: [
      thread(
        uuid('feedback', 'open'),
        'bug',
        2,
        'Posters stay grey for a while after I switch from Wi-Fi to mobile data.',
      ),
      { ...answered, admin_unread: false },
      { ...planned, status: 'planned', admin_unread: false },
    ],
    user_feedback_replies: [
      {
        id: uuid('feedback reply', 'answered'),
        feedback_id: ANSWERED_THREAD,
        author_id: memberId('admin'),
        author_role: 'admin',
        body: TEAM_ANSWER,
        created_at: daysAgo(start, 1, 100),
      },
    ],
  };
}
