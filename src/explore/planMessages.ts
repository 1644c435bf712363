/** What the premieres and the entity page say after a change to Plan to Watch, in every language. */
export const PLAN_MESSAGES = {
  added: (title: string) => `✓ ${title} added to Plan to Watch`,
  removedFrom: (title: string) => `${title} removed from Plan to Watch`,
  alreadyInLibrary: (title: string) => `${title} is already in your library`,
};
