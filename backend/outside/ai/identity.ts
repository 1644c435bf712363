import { type AiCall, type Locale, localeOf, recordUse } from './aiCall.ts';

type Member = {
  /** The most watched first, then those picked in the wizard. */
  genres: string[];
  totals: { movies_watched: number; episodes_watched: number };
};

type Persona = Record<Locale, [title: string, draw: string]>;

const OMNIVORE: Persona = {
  en: ['The Open Mind', 'a bit of everything'],
  fa: ['کنجکاو همه‌پسند', 'کمی از هر چیز'],
};

const PERSONAS: Partial<Record<string, Persona>> = {
  Action: { en: ['The Pulse Chaser', 'a good chase'], fa: ['شکارچی هیجان', 'یک تعقیب‌وگریز خوب'] },
  Adventure: {
    en: ['The Armchair Explorer', 'long journeys'],
    fa: ['جهانگرد خانه‌نشین', 'سفرهای دورودراز'],
  },
  Animation: {
    en: ['The Frame Dreamer', 'drawn worlds'],
    fa: ['رؤیابین قاب‌ها', 'دنیاهای نقاشی‌شده'],
  },
  Comedy: {
    en: ['The Good-Mood Keeper', 'a well-timed laugh'],
    fa: ['نگهبان حال خوب', 'خندهٔ به‌موقع'],
  },
  Crime: {
    en: ['The Night-Shift Detective', 'a case to crack'],
    fa: ['کارآگاه شب‌کار', 'پرونده‌های حل‌نشده'],
  },
  Documentary: {
    en: ['The Fact Finder', 'true stories'],
    fa: ['جویندهٔ حقیقت', 'داستان‌های واقعی'],
  },
  Drama: {
    en: ['The Quiet Observer', 'people at a turning point'],
    fa: ['ناظر آرام', 'آدم‌های سر دوراهی'],
  },
  Fantasy: {
    en: ['The Myth Collector', 'a little magic'],
    fa: ['گردآورندهٔ افسانه‌ها', 'کمی جادو'],
  },
  Horror: {
    en: ['The Lights-Off Regular', 'a proper fright'],
    fa: ['مشتری تاریکی', 'یک ترس حسابی'],
  },
  Mystery: { en: ['The Clue Keeper', 'a secret to unravel'], fa: ['سرنخ‌جو', 'رازهای سربه‌مهر'] },
  Romance: { en: ['The Hopeful Heart', 'love stories'], fa: ['دل امیدوار', 'قصه‌های عاشقانه'] },
  'Sci-Fi': {
    en: ['The Horizon Watcher', 'possible futures'],
    fa: ['دیده‌بان افق', 'آینده‌های ممکن'],
  },
  Thriller: {
    en: ['The Edge Sitter', 'slowly rising tension'],
    fa: ['دلهره‌دوست', 'تعلیق نفس‌گیر'],
  },
};

function blurbOf(draws: string[], { totals }: Member, locale: Locale): string {
  const { movies_watched: films, episodes_watched: episodes } = totals;
  return locale === 'fa'
    ? `مدام سراغ ${draws.join(' و ')} می‌روید. این را ${films} فیلم و ${episodes} قسمتی که دیده‌اید می‌گوید.`
    : `You keep coming back for ${draws.join(' and for ')}. The ${films} films and ${episodes} episodes you have watched say so.`;
}

/** Names the member's taste after their two strongest genres and stores that in the profile. */
export async function writeIdentity(call: AiCall) {
  const { sql, userId } = call;
  await recordUse(call, 'taste_identity');
  const { rows } = await sql.query<Member>(
    `select private.taste_profile($1) as totals,
       array(select name from private.watched_genres($1) order by "all" desc, name) || array(
         select genre from jsonb_array_elements_text(private.taste_answers($1, 'genres')) as answers (alias)
         join private.genre_aliases using (alias)
       ) as genres`,
    [userId],
  );
  const member = rows[0]!;
  const locale = localeOf(call);
  const [first = OMNIVORE, second] = [...new Set(member.genres)].flatMap(
    (genre) => PERSONAS[genre] ?? [],
  );
  const draws = [first, second].flatMap((persona) => persona?.[locale][1] ?? []);
  const identity = { title: first[locale][0], blurb: blurbOf(draws, member, locale), locale };
  await sql.query('update private.profiles set taste_identity = $2 where id = $1', [
    userId,
    identity,
  ]);
  return { identity };
}
