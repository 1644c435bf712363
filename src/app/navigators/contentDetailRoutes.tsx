/*
 * Holds the table of detail routes that every tab's table in `tabStacks.tsx` spreads in at its
 * end. An entry added here therefore reaches all six tabs, and its name must not already occur in
 * any of their own tables.
 */
import { PlainScreen } from '@/app/plainScreens/PlainScreen';

import { lazyScreen } from './lazyScreen';
import { slide, type StackRoute } from './stack';

/**
 * The `import()` sits inside the function, so the module is requested when the loader runs, not
 * when this table is built.
 */
const ShowDetailScreen = lazyScreen(async () => {
  const { ShowDetailScreen: Screen } = await import('@/detail/show/ShowDetailScreen');
  return Screen;
});

/** Titles, episodes, people and lists: they open on top of whatever stack one is in. */
export const contentDetailRoutes: StackRoute[] = [
  { name: 'ShowDetail', component: ShowDetailScreen, options: slide },
  { name: 'EpisodeDetail', component: PlainScreen, options: slide },
  { name: 'EpisodeRatings', component: PlainScreen, options: slide },
  { name: 'PersonDetail', component: PlainScreen, options: slide },
  { name: 'TrailerHub', component: PlainScreen },
  { name: 'NowAvailable', component: PlainScreen },
  { name: 'Upcoming', component: PlainScreen },
  { name: 'ListDetail', component: PlainScreen },
  { name: 'OfficialCategory', component: PlainScreen },
  { name: 'PublicUserLists', component: PlainScreen },
  { name: 'CollectionDetail', component: PlainScreen },
  { name: 'EntityDetail', component: PlainScreen },
];
