import { createSignal } from '@/core/async/signal';

/** An area of data that screens watch for changes, such as the library rows. */
export type DataDomain =
  | 'watchlist'
  | 'watchLog'
  | 'lists'
  | 'follows'
  | 'trailers'
  | 'video_playlists'
  | 'goals'
  | 'goal_titles'
  | 'ratings'
  | 'comments'
  | 'groups';

export type Epochs = Partial<Record<DataDomain, number>>;

const epochs = new Map<DataDomain, number>();
const bumped = createSignal<DataDomain>();

/** Hears the domain of every bump. Returns the function that unsubscribes. */
export const onEpochBump = bumped.subscribe;

export function getEpoch(domain: DataDomain): number {
  return epochs.get(domain) ?? 0;
}

export function getEpochs(domains: DataDomain[] = []): Epochs {
  return Object.fromEntries(domains.map((domain) => [domain, getEpoch(domain)]));
}

/** Marks the domain's data as changed. The backend client does it after the writes that it knows. */
export function bumpEpoch(domain: DataDomain): number {
  const next = getEpoch(domain) + 1;
  epochs.set(domain, next);
  bumped.emit(domain);
  return next;
}

/** Bumps every domain that was ever bumped in this run; the others are untouched. */
export function invalidateAll(): void {
  for (const domain of epochs.keys()) bumpEpoch(domain);
}
