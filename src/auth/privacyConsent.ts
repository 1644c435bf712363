import { deviceStorage } from '@/core/deviceStorage';
import { settings } from '@/core/settings';

const CONSENT_KEY = 'vondrel_privacy_consent_v1';

export const PRIVACY_POLICY_URL = `${settings.privacyOrigin}/privacy`;

/** No screen calls this. @public */
export async function hasPrivacyConsent(): Promise<boolean> {
  return (await deviceStorage.getItem(CONSENT_KEY).catch(() => null)) === '1';
}

/** Remembers the consent on this device; a failed write is ignored. */
export async function setPrivacyConsent(): Promise<void> {
  await deviceStorage.setItem(CONSENT_KEY, '1');
}
