import { timeAgoLabel } from '@/catalog/englishDateLabels';
import type { IconName } from '@/ui/iconName';
import type { ThemePalette } from '@/ui/theme/theme';

import type { ListRecord } from './service/records';

/** How long a screen shows loaded lists before it reads them again. */
export const LISTS_TTL_MS = 900_000;

type Badge = { label: string; icon: IconName; colorKey: keyof ThemePalette };

const CATEGORY_BADGES = new Map<string | null, Badge>([
  ['awards', { label: 'AWARDS', icon: 'trophy', colorKey: 'primary' }],
  ['live', { label: 'TRENDING', icon: 'trending-up', colorKey: 'success' }],
  ['streaming', { label: 'STREAMING', icon: 'tv', colorKey: 'warning' }],
  ['editorial', { label: 'EDITORIAL', icon: 'sparkles', colorKey: 'accent' }],
  ['genre', { label: 'GENRE', icon: 'pricetag', colorKey: 'danger' }],
  ['franchise', { label: 'FRANCHISE', icon: 'layers', colorKey: 'success' }],
  ['seasonal', { label: 'SEASONAL', icon: 'gift', colorKey: 'danger' }],
]);

const ENTITY_KINDS = new Map<string | null, string>([
  ['streaming', 'Streaming Service'],
  ['network', 'TV Network'],
  ['studio', 'Studio'],
]);

/** Only official lists and collections have a badge. */
export function getListCategoryBadge(list: ListRecord, colors: ThemePalette) {
  if (list.sourceType === 'user' || list.sourceType === 'entity') return null;
  const badge = CATEGORY_BADGES.get(list.category);
  return badge ? { label: badge.label, icon: badge.icon, color: colors[badge.colorKey] } : null;
}

/** A live list has no count and is not empty. */
export function isListEmpty(list: Pick<ListRecord, 'itemCount'>): boolean {
  return list.itemCount === 0;
}

export function sortListsEmptyLast(lists: ListRecord[]): ListRecord[] {
  return [...lists.filter((list) => !isListEmpty(list)), ...lists.filter(isListEmpty)];
}

/** Whether a list has anything to show. */
export function hasListContent(list: ListRecord | null | undefined): boolean {
  if (!list || isListEmpty(list)) return false;
  const hasPicture = list.coverPosterPaths.some(Boolean) || !!list.logoPath;
  return list.itemCount !== null || hasPicture || list.sourceType !== 'user';
}

/** "@name", else the display name; null for one's own list and for lists without an owner. */
export function listOwnerName(list: ListRecord): string | null {
  if (list.relation === 'owned') return null;
  return list.ownerUsername ? `@${list.ownerUsername}` : list.ownerDisplayName;
}

const counted = (count: number, noun: string) => `${count} ${noun}${count === 1 ? '' : 's'}`;

function sizeLabel({ sourceType, category, itemCount }: ListRecord): string {
  if (sourceType === 'entity') return ENTITY_KINDS.get(category) ?? 'Catalog';
  return itemCount === null ? 'Live' : counted(itemCount, 'title');
}

/** The line under a card's title; English in both languages. */
export function listMetaLine(list: ListRecord, now: Date): string {
  if (list.sourceType !== 'user') return sizeLabel(list);
  return [
    list.visibility === 'public' ? 'Public' : 'Private',
    listOwnerName(list),
    list.relation === 'followed' && 'Following',
    sizeLabel(list),
    list.followerCount > 0 && counted(list.followerCount, 'follower'),
    list.relation === 'owned' && list.updatedAt && `Updated ${timeAgoLabel(list.updatedAt, now)}`,
  ]
    .filter(Boolean)
    .join('  ·  ');
}

export function withFollow(list: ListRecord, isFollowed: boolean): ListRecord {
  if (list.isFollowed === isFollowed) return list;
  const followerCount = Math.max(0, list.followerCount + (isFollowed ? 1 : -1));
  return { ...list, isFollowed, relation: isFollowed ? 'followed' : 'other', followerCount };
}

/** The rows after a follow or unfollow, which returns no follower count. A list that is gone leaves. */
export function withFollowChange(rows: ListRecord[], id: string, changed: ListRecord | null) {
  return rows.flatMap((row) => {
    if (row.id !== id) return row;
    if (!changed) return [];
    return { ...changed, followerCount: withFollow(row, changed.isFollowed).followerCount };
  });
}
