import { supabase } from '@/core/backend/supabase';
import { localMidnight } from '@/core/values/calendarDay';
import { type JsonRecord, listOf, numberOf, recordOf, textOrNull } from '@/core/values/jsonValues';
import { gregorianMonthInPersian } from '@/i18n/gregorianMonth';

export type RecapKind = 'month' | 'year';

export type RecapPeriod = { period: string; label: string };

export type TopTitle = {
  media_type: string;
  tmdb_id: number;
  title: string | null;
  poster_path: string | null;
  watch_count: number;
  minutes: number;
};

export type RecapIndex = ReturnType<typeof toRecapIndex>;
export type RecapSummary = ReturnType<typeof toRecapSummary>;

export type RecapChoice = { kind: RecapKind; period: string | null };

const accessOf = (fields: JsonRecord) => ({
  activityStartedAt: textOrNull(fields.activity_started_at),
  monthlyUnlocked: !!fields.monthly_unlocked,
  yearlyUnlocked: !!fields.yearly_unlocked,
});

function toRecapIndex(fields: JsonRecord) {
  return {
    ...accessOf(fields),
    monthlyUnlocksAt: textOrNull(fields.monthly_unlocks_at),
    yearlyUnlocksAt: textOrNull(fields.yearly_unlocks_at),
    /** Oldest first, like the years. */
    months: listOf<RecapPeriod>(fields.months),
    years: listOf<RecapPeriod>(fields.years),
  };
}

function toRecapSummary(fields: JsonRecord) {
  return {
    ...accessOf(fields),
    kind: textOrNull(fields.kind),
    period: textOrNull(fields.period),
    label: textOrNull(fields.label) || textOrNull(fields.period) || '',
    available: !!fields.available,
    lockedReason: textOrNull(fields.locked_reason),
    moviesWatched: numberOf(fields.movies_watched),
    episodesWatched: numberOf(fields.episodes_watched),
    totalMinutes: numberOf(fields.total_minutes),
    activeDays: numberOf(fields.active_days),
    titlesCount: numberOf(fields.titles_count),
    firstWatchedAt: textOrNull(fields.first_watched_at),
    lastWatchedAt: textOrNull(fields.last_watched_at),
    topTitles: listOf<TopTitle>(fields.top_titles),
  };
}

export const LOCKED_INDEX = toRecapIndex({});

/** Throws the backend's error. */
export async function listMyRecaps(): Promise<RecapIndex> {
  return toRecapIndex(recordOf((await supabase.rpc('list_my_recaps').throwOnError()).data));
}

/** Throws the backend's error. */
export async function getMyRecap(kind: RecapKind, period: string): Promise<RecapSummary> {
  const { data } = await supabase
    .rpc('get_my_recap', { p_kind: kind, p_period: period })
    .throwOnError();
  return toRecapSummary(recordOf(data));
}

export const periodsOf = (index: RecapIndex, kind: RecapKind) =>
  kind === 'year' ? index.years : index.months;

export function latestOf(index: RecapIndex, kind: RecapKind): RecapChoice {
  return { kind, period: periodsOf(index, kind).at(-1)?.period ?? null };
}

/** The period asked for, else the latest of its kind, else the latest of any kind. */
export function choosePeriod(index: RecapIndex, asked: RecapChoice): RecapChoice {
  if (periodsOf(index, asked.kind).some(({ period }) => period === asked.period)) return asked;
  const latest = ([asked.kind, 'month', 'year'] as const).map((kind) => latestOf(index, kind));
  return latest.find(({ period }) => period) ?? asked;
}

/** The backend names months in English. In Persian they stay Gregorian, as the figures cover those. */
export function periodLabel({ period, label }: RecapPeriod, language: string): string {
  if (language !== 'fa' || !/^\d{4}-\d\d$/.test(period)) return label;
  return `${gregorianMonthInPersian(localMidnight(`${period}-15`))} ${period.slice(0, 4)}`;
}

/** "45m", "2h 5m", "1d 1h": the same in both languages. */
export function formatRecapDuration(minutes: unknown): string {
  const total = Math.max(0, Math.round(numberOf(minutes)));
  const hours = Math.floor(total / 60);
  const rest = (count: number, unit: string) => (count ? ` ${count}${unit}` : '');
  if (hours === 0) return `${total}m`;
  if (hours < 24) return `${hours}h${rest(total % 60, 'm')}`;
  return `${Math.floor(hours / 24)}d${rest(hours % 24, 'h')}`;
}
