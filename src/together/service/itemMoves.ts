import type { GroupItem, GroupItemStatus } from './groupRecords';

// What the item list will look like once the backend has done a move. Inputs are not changed.

type Items = GroupItem[] | null | undefined;
type ItemId = string | null | undefined;

function moved(item: GroupItem, status: GroupItemStatus, now: Date): GroupItem {
  return { ...item, status, updated_at: now.toISOString() };
}

export function applyOptimisticCurrentlyWatching(items: Items, itemId: ItemId, now = new Date()) {
  if (!itemId) return items ?? [];
  return (items ?? []).map((item): GroupItem => {
    if (item.id !== itemId) {
      return item.status === 'currently_watching' ? moved(item, 'candidate', now) : item;
    }
    const watch_cycle_started_at = item.watch_cycle_started_at ?? now.toISOString();
    return { ...moved(item, 'currently_watching', now), watch_cycle_started_at };
  });
}

export function applyOptimisticAddToUpNext(items: Items, itemId: ItemId, now = new Date()) {
  return (items ?? []).map((item) => (item.id === itemId ? moved(item, 'candidate', now) : item));
}

export function applyOptimisticRemoveFromUpNext(items: Items, itemId: ItemId, now = new Date()) {
  return (items ?? []).map((item) =>
    item.id === itemId && item.status === 'candidate' ? moved(item, 'suggested', now) : item,
  );
}

export function applyOptimisticRemoveOwnSuggestion(items: Items, itemId: ItemId) {
  return (items ?? []).filter((item) => item.id !== itemId);
}

export function applyOptimisticMarkCompleted(items: Items, itemId: ItemId, now = new Date()) {
  return (items ?? []).map((item) => (item.id === itemId ? moved(item, 'completed', now) : item));
}
