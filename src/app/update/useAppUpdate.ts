import { useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';

import { HOUR_MS, isExpired } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';

import { AppUpdateError, downloadAndInstallApk } from './packageUpdate';
import { checkForUpdate, type UpdateInfo } from './updateCheck';

const CHECK_EVERY_MS = 6 * HOUR_MS;

type Phase = 'idle' | 'downloading' | 'error';

/** Looks for a newer build at the start and on each return to the app, and installs it on request. */
export function useAppUpdate() {
  const { t } = useTranslation();
  const [update, setUpdate] = useState<UpdateInfo | null>(null);
  const [dismissed, setDismissed] = useState(false);
  const [phase, setPhase] = useState<Phase>('idle');
  const [progress, setProgress] = useState(0);
  const [errorText, setErrorText] = useState('');
  const [offerSettings, setOfferSettings] = useState(false);
  const lastCheck = useRef(0);

  useEffect(() => {
    async function check() {
      if (!isExpired(lastCheck.current, CHECK_EVERY_MS)) return;
      lastCheck.current = Date.now();
      const found = await checkForUpdate();
      if (!found) return;
      setUpdate(found);
      setDismissed(false);
    }
    void check();
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') void check();
    });
    return () => subscription.remove();
  }, []);

  async function install() {
    if (!update) return;
    setPhase('downloading');
    setProgress(0);
    setErrorText('');
    setOfferSettings(false);
    try {
      await downloadAndInstallApk(update.apkUrl, setProgress);
      setPhase('idle');
    } catch (error) {
      const code = error instanceof AppUpdateError ? error.code : undefined;
      setErrorText(t(code ? `appUpdate.errors.${code}` : 'appUpdate.genericError'));
      setOfferSettings(code === 'INSTALL_PERMISSION');
      setPhase('error');
    }
  }

  const installation = useAction(install);
  const mayDismiss = !update?.forced && phase !== 'downloading';
  return {
    update,
    isOffered: !dismissed,
    phase,
    progress,
    errorText,
    offerSettings,
    mayDismiss,
    dismiss: () => mayDismiss && setDismissed(true),
    install: installation.run,
  };
}
