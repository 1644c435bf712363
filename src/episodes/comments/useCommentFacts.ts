import { useState } from 'react';

import { type CommentFacts, loadFacts, type ShownComment, type TitleComment } from './discussion';

/** The authors and likes of a list of comments, which shows without waiting for them. */
export function useCommentFacts() {
  const [facts, setFacts] = useState<Record<string, CommentFacts>>({});
  return {
    readFacts(comments: TitleComment[]) {
      void loadFacts(comments).then((found) =>
        setFacts((known) => {
          const merged = Object.entries(found).map(([id, read]) => [id, { ...known[id], ...read }]);
          return { ...known, ...Object.fromEntries(merged) };
        }),
      );
    },
    withFacts: (comment: ShownComment): ShownComment => ({ ...comment, ...facts[comment.id] }),
  };
}
