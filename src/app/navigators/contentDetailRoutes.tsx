import { PlainScreen } from '../PlainScreen';
import { slide, type StackRoute } from './stack';

/** Titles, episodes, people and lists: they open on top of whatever stack one is in. */
export const contentDetailRoutes: StackRoute[] = [
  { name: 'ShowDetail', component: PlainScreen, options: slide },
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
