import type { ProfileRow, Row } from '@/core/backend/database';
import { timeOrZero } from '@/core/values/calendarDay';

export type GroupRecord = Row<'groups'>;

export const GROUP_LIST_COLUMNS =
  'id, name, status, is_archived, member_count, media_scope, category, ownership_type, visibility, discoverable, join_approval_required, last_activity_at, created_at, avatar_url, backdrop_path';

type ColumnsOf<List extends string> = List extends `${infer First}, ${infer Rest}`
  ? First | ColumnsOf<Rest>
  : List;

/** A group as lists read it. */
export type ListedGroup = Pick<GroupRecord, ColumnsOf<typeof GROUP_LIST_COLUMNS>>;

/** In milliseconds. */
export const lastActivityOf = (group: ListedGroup) =>
  timeOrZero(group.last_activity_at ?? group.created_at);

export const PROFILE_COLUMNS = 'id, username, display_name, avatar_url';

export type MemberProfile = Pick<ProfileRow, ColumnsOf<typeof PROFILE_COLUMNS>>;

/** "owner", "admin", or anything else for an ordinary member. No screen uses this. @public */
export type GroupRole = string;

export type GroupMember = Row<'group_members'> & { profile: MemberProfile | null };

/** The viewer's standing in a group. An app admin has a virtual one in official groups. */
export type GroupMembership = Pick<GroupMember, 'group_id' | 'user_id' | 'role' | 'status'> & {
  is_admin: boolean;
  virtual_vondrel_admin?: true;
};

export type GroupItem = Row<'group_items'>;

/** "candidate" is shown as Up Next. */
export type GroupItemStatus = 'suggested' | 'candidate' | 'currently_watching' | 'completed';

export type MediaScope = 'movies' | 'tv' | 'both';

export const GROUP_CATEGORIES = [
  'Movies',
  'TV Shows',
  'Anime',
  'K-Drama',
  'Horror',
  'Comedy',
  'Drama',
  'Sci-Fi',
  'Action',
  'Franchise',
  'Director',
  'Actor',
  'Other',
] as const;

export const MEMBER_LIMITS = [10, 25, 50, 100] as const;

export const POLL_CREATE_OPTIONS = [
  { key: 'owner_only', label: 'Owner only' },
  { key: 'all_members', label: 'All members' },
] as const;

export const GROUP_AVATARS = [
  { id: 'oppenheimer', label: 'Oppenheimer', path: '/8Gxv8gSFCU0XGDykEGv7zR1n2ua.jpg' },
  { id: 'batman', label: 'The Batman', path: '/or06FN3Dka5tukK1e9sl16pB3iy.jpg' },
  { id: 'spiderman', label: 'Spider-Man', path: '/1g0dhYtq4irTY1GPXvft6k4YLjm.jpg' },
  { id: 'knight', label: 'Dark Knight', path: '/qJ2tW6WMUDux911r6m7haRef0WH.jpg' },
  { id: 'godfather', label: 'The Godfather', path: '/3bhkrj58Vtu7enYsRolD1fZdja1.jpg' },
  { id: 'parasite', label: 'Parasite', path: '/7IiTTgloJzvGI1TAYymCfbfl3vT.jpg' },
] as const;

export const TOGETHER_HEADER_FACES = [
  '/5qHNjhtjMD4YWH3UP0rm4tKwxCL.jpg',
  '/2uNW4WbgBXL25BAbXGLnLqX71Sw.jpg',
  '/6NsMbJXRlDZuDzatN2akFdGuTvx.jpg',
] as const;
