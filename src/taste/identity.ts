import { recordOf, textOf } from '@/core/values/jsonValues';

import { requestAi } from './aiRequest';

/** The feature key under which the access state counts the identity's daily use. */
export const IDENTITY_FEATURE = 'taste_identity';

/** The name that the AI gives a member's taste. The service stores it in the profile. */
export type TasteIdentity = { title: string; blurb: string; locale?: string };

export function normalizeIdentity(raw: unknown): TasteIdentity | null {
  const fields = recordOf(raw);
  const title = textOf(fields.title);
  const blurb = textOf(fields.blurb);
  return title || blurb ? { title, blurb, locale: textOf(fields.locale) || undefined } : null;
}

export async function generateTasteIdentity(
  locale: 'fa' | null,
): Promise<{ identity: TasteIdentity | null } | { error: string }> {
  const { body, error } = await requestAi('identity', { locale });
  if (error === 'unreachable' || error === 'timeout') {
    return { error: 'Could not reach Vondrel. Check your connection.' };
  }
  return error ? { error } : { identity: normalizeIdentity(body.identity) };
}

function identityLocale(value?: string | null): 'fa' | 'en' {
  return value?.toLowerCase().startsWith('fa') ? 'fa' : 'en';
}

function looksPersian(text?: string | null): boolean {
  return /[\u0600-\u06FF]/.test(text ?? '');
}

/** Whether the identity is written in another language than the interface. */
export function identityNeedsRewrite(identity: TasteIdentity | null, language: string): boolean {
  if (!identity?.blurb) return false;
  const isPersian = identity.locale
    ? identityLocale(identity.locale) === 'fa'
    : looksPersian(identity.blurb);
  return isPersian !== (identityLocale(language) === 'fa');
}
