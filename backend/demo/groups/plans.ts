/*
 * Describes the demo groups as plain data: who is in them, what they watch and how many days ago
 * things happened. Times are relative to the start of the data and titles are given by label, so
 * the plans hold no dates or database ids. Two plans are constants of their own because other rows
 * are attached to them by name, and the list at the end takes in both.
 */
import type { NewRow } from '@/core/backend/database';

import { community } from '../community/members.ts';

/** A title by its label, who added it, and how many days ago. */
export type PlannedTitle = [label: string, member: string, days: number];

export type GroupPlan = {
  /**
   * Ids of the group and its items, members and log entries are derived from this, so it must be
   * unique, and a new name gives new ids.
   */
  name: string;
  /** Days since it was created. */
  age: number;
  /**
   * Spread last over the group's row, so a value here replaces a default. The archived flag also
   * changes when the members join.
   */
  settings?: Partial<NewRow<'groups'>>;
  /** The owner first, then in the order of joining. */
  members: string[];
  /**
   * Asked to join one day ago and gets a pending row. Must not be repeated among the members,
   * since the name alone decides who is pending.
   */
  pending?: string;
  /**
   * The cover of the group, and the title that progress refers to.
   */
  current?: PlannedTitle;
  /**
   * Stored with the status 'candidate'.
   */
  upNext?: PlannedTitle[];
  /**
   * Stored as 'suggested'. The first one is the cover when there is neither a current nor a
   * completed title.
   */
  picks?: PlannedTitle[];
  /**
   * These appear without any entry in the group's log.
   */
  completed?: PlannedTitle[];
  /** On the current title; a series' episodes are those of season 1. */
  progress?: { member: string; days: number; episode?: number; watched?: boolean }[];
};

const PUBLIC = { visibility: 'public' };
/**
 * A plan can spread this and still set its own values after it, as the two clubs do with their
 * description and media scope.
 */
const OFFICIAL = { ...PUBLIC, ownership_type: 'vondrel', member_limit: 500 };

/**
 * The poll offers F27, F10, F15, F11 and F34, and the watch night and the feedback use F30. These
 * labels have to stay among the titles here, or those rows point to items that do not exist.
 */
export const FRIDAY_FILM_TABLE: GroupPlan = {
  name: 'Friday Film Table',
  age: 90,
  settings: {
    ...PUBLIC,
    description: 'One film every Friday, one argument every Saturday.',
    media_scope: 'movies',
    category: 'Movies',
    who_can_create_polls: 'all_members',
  },
  members: [
    ...['leo_parsa', 'nadia_w', 'demo', 'friend', 'omid_film'],
    ...['carmen_sol', 'bjorn_h', 'luca_serra', 'yara_n'],
  ],
  current: ['F30', 'leo_parsa', 9],
  upNext: [['F27', 'omid_film', 8]],
  picks: [
    ['F10', 'nadia_w', 7],
    ['F15', 'friend', 6],
    ['F11', 'carmen_sol', 5],
    ['F34', 'nadia_w', 3],
  ],
  completed: [['F21', 'leo_parsa', 40]],
  progress: [
    { member: 'nadia_w', days: 4, watched: true },
    { member: 'omid_film', days: 3, watched: true },
    { member: 'carmen_sol', days: 2, watched: true },
  ],
};

/**
 * Carries the invites, whose creator is its owner. With four members, everybody joins in the first
 * days of the group.
 */
export const ATTIC_CINEMA: GroupPlan = {
  name: 'Attic Cinema',
  age: 300,
  settings: { description: 'A projector, a bedsheet and four chairs.' },
  members: ['friend', 'omid_film', 'bjorn_h', 'shirin_m'],
  picks: [['F24', 'bjorn_h', 12]],
};

/**
 * A plan needs to be in this list to get its group, members and titles. Several member lists are
 * slices of the community, such as slice(10, 24) for 14 members, so a change to that list or to a
 * slice changes the counts that the tests expect. In the first club, nine members have seen the
 * film; index % 4 spreads them over 10, 9, 8 and 7 days ago, all after the title was started 11
 * days ago.
 */
export const GROUP_PLANS: GroupPlan[] = [
  {
    name: 'Vondrel Film Club',
    age: 300,
    settings: {
      ...OFFICIAL,
      description: 'The film that everybody is talking about, watched together.',
      media_scope: 'movies',
      category: 'Movies',
    },
    members: ['admin', ...community, 'demo', 'friend'],
    current: ['F27', 'admin', 12],
    progress: community
      .slice(0, 9)
      .map((member, index) => ({ member, days: 10 - (index % 4), watched: true })),
  },
  {
    name: 'Vondrel Series Nights',
    age: 280,
    settings: {
      ...OFFICIAL,
      description: 'One series at a time, an episode a week.',
      media_scope: 'tv',
      category: 'TV Shows',
    },
    members: ['admin', ...community.slice(4, 24)],
    current: ['S34', 'admin', 14],
  },
  {
    name: 'Harbour Watchers',
    age: 35,
    settings: {
      description: 'Mysteries by the sea. No spoilers before Sunday.',
      category: 'Drama',
    },
    members: ['demo', 'friend', 'leo_parsa', 'ava_lin', 'tessa_r', 'jun_ito'],
    pending: 'kofi_b',
    current: ['S30', 'demo', 28],
    upNext: [
      ['S33', 'friend', 22],
      ['F28', 'leo_parsa', 15],
    ],
    picks: [
      ['S31', 'tessa_r', 11],
      ['F30', 'ava_lin', 8],
      ['F08', 'demo', 5],
    ],
    completed: [['S16', 'demo', 34]],
    progress: [
      { member: 'jun_ito', days: 9, episode: 3 },
      { member: 'ava_lin', days: 4, episode: 4 },
      { member: 'tessa_r', days: 3, episode: 5 },
      { member: 'leo_parsa', days: 2, episode: 5, watched: true },
    ],
  },
  FRIDAY_FILM_TABLE,
  {
    name: 'Two Seats',
    age: 45,
    settings: { description: 'Same sofa, different cities.', member_limit: 10 },
    members: ['demo', 'friend'],
    current: ['S02', 'friend', 42],
    picks: [
      ['F15', 'friend', 18],
      ['S15', 'demo', 13],
      ['F11', 'demo', 9],
    ],
    progress: [
      { member: 'friend', days: 22, episode: 3 },
      { member: 'demo', days: 5, episode: 2 },
    ],
  },
  {
    name: 'Old Book Adaptations',
    age: 260,
    settings: { description: 'The book was better, but let us check.', is_archived: true },
    members: ['tessa_r', 'demo', 'nadia_w', 'carmen_sol', 'bjorn_h'],
    completed: [['F24', 'tessa_r', 240]],
  },
  {
    name: 'Slow Reel Circle',
    age: 200,
    settings: {
      ...PUBLIC,
      description: 'Long takes and short evenings. Ask to join.',
      join_approval_required: true,
      member_limit: 25,
    },
    members: ['nadia_w', 'omid_film', 'tessa_r', 'stillframe', 'amara_o', 'tomasz_k', 'ingrid_b'],
    pending: 'jun_ito',
    current: ['F11', 'nadia_w', 6],
  },
  {
    name: 'Cliffhanger Society',
    age: 180,
    settings: { ...PUBLIC, description: 'Just one more episode.', media_scope: 'tv' },
    members: community.slice(10, 24),
    current: ['S04', 'carmen_sol', 16],
  },
  {
    name: 'Matinee Row',
    age: 110,
    settings: { ...PUBLIC, description: 'Old films on Sunday afternoons.', media_scope: 'movies' },
    members: community.slice(15, 26),
    current: ['F25', 'luca_serra', 7],
  },
  {
    name: 'Late Night Anime',
    age: 120,
    settings: { ...PUBLIC, description: 'Subtitles on, lights off.', category: 'Anime' },
    members: [
      ...['minji_k', 'jun_ito', 'avaxlin', 'pieter_vd'],
      ...['yara_n', 'priya_s', 'sam_okoro', 'freya_d'],
    ],
    current: ['S09', 'minji_k', 19],
  },
  { name: 'Fresh Popcorn', age: 2, settings: PUBLIC, members: ['chloe_wt', 'dariush_p'] },
  ATTIC_CINEMA,
];
