import { requireLocalUserId } from '@/core/account/currentUser';
import { supabase } from '@/core/backend/supabase';
import { recordOf, textOf } from '@/core/values/jsonValues';
import { ifPatched, writeOrConfirm } from '@/core/writing/writeOrConfirm';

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

type IdentityResult = { identity: TasteIdentity | null; error?: undefined } | { error: string };

/** The stored name, if it is another than the one shown. */
async function findNewIdentity(shown: TasteIdentity | null) {
  const userId = await requireLocalUserId();
  const query = supabase.from('profiles').select('taste_identity').eq('id', userId).single();
  const identity = normalizeIdentity((await query.throwOnError()).data.taste_identity);
  return identity && !ifPatched(shown, identity) && { identity };
}

/**
 * Has the service name the member's taste anew. A name counts against the day's limit although its
 * response was lost, so that one is looked for, and again by a retry before it asks for another.
 */
export function generateTasteIdentity(
  locale: 'fa' | null,
  shown: TasteIdentity | null,
  isRetry = false,
): Promise<IdentityResult> {
  return writeOrConfirm(
    async (): Promise<IdentityResult> => {
      const earlier = isRetry && (await findNewIdentity(shown));
      if (earlier) return earlier;
      const { body, error } = await requestAi('identity', { locale });
      if (error === 'unreachable' || error === 'timeout') throw new Error(error);
      return error ? { error } : { identity: normalizeIdentity(body.identity) };
    },
    () => findNewIdentity(shown),
  ).catch(() => ({ error: 'Could not reach Vondrel. Check your connection.' }));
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
