import { useState } from 'react';

import { type CommentFacts, loadFacts, type ShownComment, type TitleComment } from './discussion';

/** The authors and likes of a list of comments, which shows without waiting for them. */
export function useCommentFacts() {
  const [facts, setFacts] = useState<Record<string, CommentFacts>>({});
  return {
    readFacts(comments: TitleComment[]) {
      void loadFacts(comments).then((found) => setFacts((known) => ({ ...known, ...found })));
    },
    withFacts: (comment: ShownComment): ShownComment => ({ ...comment, ...facts[comment.id] }),
  };
}
