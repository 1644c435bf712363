import type { MediaType } from '@/core/backend/database';

export type ListSourceType = 'user' | 'official' | 'collection' | 'entity';

/** A list of any source. An id is unique only within its source. */
export type ListRecord = {
  id: string;
  sourceType: ListSourceType;
  title: string;
  description: string;
  visibility: 'public' | 'private';
  /** Null for a live list, which its source does not count. */
  itemCount: number | null;
  updatedAt: string;
  createdAt: string;
  coverPosterPaths: readonly string[];
  ownerId: string | null;
  ownerUsername: string | null;
  ownerDisplayName: string | null;
  isFollowed: boolean;
  relation: 'owned' | 'followed' | 'other';
  /** 0 unless the read counts followers. */
  followerCount: number;
  contentProvider: string | null;
  /** Of an entity: its kind. */
  category: string | null;
  slug: string | null;
  backdropPath: string | null;
  yearRange: string | null;
  logoPath: string | null;
  /** Whether the logo is shown whole inside its frame. */
  logoContain: boolean;
  tmdbId: number | null;
  permissions: Readonly<{ edit: boolean; delete: boolean; share: boolean }>;
};

export type ListItemRecord = {
  id: string;
  listId: string;
  /** Null for a title of a provider's catalogue without a TMDB match. */
  tmdbId: number | null;
  mediaType: MediaType;
  title: string;
  /** A TMDB path; a full URL for a title of a provider's catalogue. */
  posterPath: string | null;
  releaseDate: string | null;
  position: number;
  addedAt: string | null;
  providerUrl: string | null;
};

/** What a source returns: a list before defaults and the viewer's relation to it are added. */
export type RawList = Pick<ListRecord, 'id' | 'title' | 'visibility' | 'updatedAt' | 'createdAt'> &
  Partial<Omit<ListRecord, 'sourceType' | 'relation' | 'permissions'>> & { editable?: boolean };

export type RawListItem = Omit<ListItemRecord, 'releaseDate' | 'addedAt' | 'providerUrl'> &
  Partial<ListItemRecord>;

export type ListFilter = {
  ownerId?: string;
  query?: string;
  category?: string;
  limit?: number;
  offset?: number;
  /** Leaves out every summary that would need a TMDB request. */
  lightweight?: boolean;
};

export type ItemOptions = { variant?: string; page?: number };

/** Each source reads the filter fields that it knows, and throws its failures. */
export type ListSource = {
  getLists(filter: ListFilter): Promise<RawList[]>;
  getList(id: string): Promise<RawList | null>;
  getItems(id: string, options: ItemOptions): Promise<RawListItem[]>;
};

// Shared, so that a reloaded list equals the one on screen field by field.
const OWNER = { edit: true, delete: true, share: false };
const VIEWER = { edit: false, delete: false, share: false };
const NO_COVERS: readonly string[] = [];

export function normalizeList(
  raw: RawList,
  sourceType: ListSourceType,
  currentUserId: string | null,
  options: { isFollowed?: boolean } = {},
): ListRecord {
  const isOwned = !!raw.editable && !!currentUserId && raw.ownerId === currentUserId;
  const isFollowed = !isOwned && !!(options.isFollowed || raw.isFollowed);
  return {
    id: raw.id,
    sourceType,
    title: raw.title,
    description: raw.description ?? '',
    visibility: raw.visibility,
    itemCount: raw.itemCount ?? null,
    updatedAt: raw.updatedAt,
    createdAt: raw.createdAt,
    coverPosterPaths: raw.coverPosterPaths ?? NO_COVERS,
    ownerId: raw.ownerId ?? null,
    ownerUsername: raw.ownerUsername ?? null,
    ownerDisplayName: raw.ownerDisplayName ?? null,
    isFollowed,
    relation: isOwned ? 'owned' : isFollowed ? 'followed' : 'other',
    followerCount: raw.followerCount ?? 0,
    contentProvider: raw.contentProvider ?? null,
    category: raw.category ?? null,
    slug: raw.slug ?? null,
    backdropPath: raw.backdropPath ?? null,
    yearRange: raw.yearRange ?? null,
    logoPath: raw.logoPath ?? null,
    logoContain: raw.logoContain === true,
    tmdbId: raw.tmdbId ?? null,
    permissions: isOwned ? OWNER : VIEWER,
  };
}

export function normalizeListItem(raw: RawListItem): ListItemRecord {
  const { releaseDate = null, addedAt = null, providerUrl = null } = raw;
  return { ...raw, releaseDate, addedAt, providerUrl };
}
