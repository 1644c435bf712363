import { createUserValue } from './userValue';

/** Whether the user has the Together tab enabled, as last read or changed. */
const shown = createUserValue(true);

export const getShowTogetherTabCache = shown.get;
export const setShowTogetherTabCache = shown.set;
export const subscribeShowTogetherTab = shown.subscribe;
