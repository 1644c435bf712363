import type { Sql } from '../../database/database.ts';
import type { Catalogue } from '../../demo/catalogue/catalogue.ts';
import { HttpError } from '../../server/httpError.ts';

type Counts = Partial<Record<string, number>>;

/** A request of a member who has AI access. `sql` bypasses row rules: filter by `userId`. */
export type AiCall = {
  sql: Sql;
  catalogue: Catalogue;
  userId: string;
  access: { limits: Counts; used_today: Counts; used_total: number };
  body: Record<string, unknown>;
};

export type Locale = 'en' | 'fa';

export function localeOf({ body }: AiCall): Locale {
  return body.locale === 'fa' ? 'fa' : 'en';
}

export function synopsis(of: { overview: string; overviewFa: string }, locale: Locale): string {
  return (locale === 'fa' && of.overviewFa) || of.overview;
}

/** Records one use of a feature, or refuses it when the day's limit is reached. */
export async function recordUse(
  { sql, userId, access }: AiCall,
  feature: 'ask' | 'picks' | 'taste_identity',
): Promise<void> {
  const { limits, used_today, used_total } = access;
  const limit = limits[feature] ?? limits.default ?? 0;
  if ((used_today[feature] ?? 0) >= limit || used_total >= (limits.total ?? Infinity)) {
    throw new HttpError(
      429,
      'refused',
      'You have used your daily AI request for this feature. Try again tomorrow.',
    );
  }
  await sql.query('insert into public.ai_uses (user_id, feature) values ($1, $2)', [
    userId,
    feature,
  ]);
}
