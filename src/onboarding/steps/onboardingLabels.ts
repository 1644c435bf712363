import type { Translate } from '@/i18n/textKeys';

/** What a person of one of TMDB's departments is called; null where the dictionary has no word. */
export function localizedDepartmentLabel(t: Translate, department?: string | null): string | null {
  if (!department) return null;
  return t(`onboarding.departments.${department}`, { defaultValue: '' }) || null;
}

export function onboardingContinueLabel(t: Translate, count: number): string {
  return count > 0
    ? t('onboarding.footer.continueWithCount', { count })
    : t('onboarding.footer.continue');
}

const NOTIFICATION_SECTIONS = [
  {
    key: 'tvShows',
    rows: [
      { type: 'tv_new_episodes', icon: 'tv-outline' },
      { type: 'tv_new_series', icon: 'sparkles-outline' },
    ],
  },
  {
    key: 'movies',
    rows: [
      { type: 'movie_theater_releases', icon: 'film-outline' },
      { type: 'movie_digital_releases', icon: 'ticket-outline' },
      { type: 'new_trailers', icon: 'videocam-outline' },
      { type: 'cinemascore_grade', icon: 'ellipse-outline' },
    ],
  },
] as const;

export function getOnboardingNotificationSections(t: Translate) {
  return NOTIFICATION_SECTIONS.map(({ key, rows }) => ({
    header: t(`onboarding.notifications.sections.${key}`),
    rows: rows.map((row) => ({
      ...row,
      title: t(`onboarding.notifications.types.${row.type}.title`),
      subtitle: t(`onboarding.notifications.types.${row.type}.subtitle`),
    })),
  }));
}

export type OnboardingNotificationSection = ReturnType<
  typeof getOnboardingNotificationSections
>[number];
