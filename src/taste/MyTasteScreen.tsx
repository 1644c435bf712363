import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';

import { readAiAccessState } from './aiAccess';
import { fetchTasteMaturity } from './maturity';
import { Report } from './report/Report';
import { loadExistingSelection } from './wizard/savedSelection';
import { shortTasteSteps, TASTE_STEPS } from './wizard/selection';
import { Wizard } from './wizard/Wizard';

declare global {
  interface RouteParams {
    /** `short` counts only together with `startWizard`. */
    MyTaste: { startWizard?: boolean; short?: boolean } | undefined;
  }
}

type WizardRequest = { step: number; short: boolean; isSaved?: boolean };

const FULL_WIZARD: WizardRequest = { step: 0, short: false };
const SHORT_WIZARD: WizardRequest = { step: 0, short: true };

async function loadMyTaste() {
  const [existing, maturity, access] = await Promise.all([
    loadExistingSelection(),
    fetchTasteMaturity(),
    readAiAccessState(),
  ]);
  return { ...existing, maturity, access };
}

/** The taste report, or the wizard that collects what it reports. */
export function MyTasteScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { startWizard, short } = useRouteParams('MyTaste') ?? {};
  const [saves, setSaves] = useState(0);
  const { data, error, reload, setData } = useFocusLoad(loadMyTaste, {
    key: saves,
    gate: {},
    tag: '[MyTaste] load failed:',
  });

  const byRoute = startWizard ? (short === true ? SHORT_WIZARD : FULL_WIZARD) : null;
  const [lastByRoute, setLastByRoute] = useState(byRoute);
  const [request, setRequest] = useState(byRoute);
  if (byRoute !== lastByRoute) {
    setLastByRoute(byRoute);
    if (byRoute) setRequest(byRoute);
  }
  const wizard = request ?? (data?.completed === false ? FULL_WIZARD : null);

  const closeWizard = () => setRequest(null);
  function showSaved() {
    closeWizard();
    setSaves(saves + 1);
  }
  function goBack() {
    if (!wizard || !data?.completed) navigation.goBack();
    else if (wizard.isSaved) showSaved();
    else closeWizard();
  }

  return (
    <Screen>
      <ScreenHeader
        title={t('profile.rows.myTaste')}
        subtitle={data && t(data.completed ? 'taste.report.sub' : 'taste.report.subFirst')}
        onBack={goBack}
      />
      {error ? (
        <ErrorState message={t('common.screenLoadFailed')} onRetry={reload} />
      ) : !data ? (
        <Spinner fill size="large" />
      ) : wizard ? (
        <Wizard
          key={String(wizard.short)}
          initialSelection={data.selection}
          initialStep={wizard.step}
          steps={wizard.short ? shortTasteSteps() : TASTE_STEPS}
          onCancel={data.completed ? closeWizard : undefined}
          onSaved={() => setRequest({ ...wizard, isSaved: true })}
          onDone={showSaved}
        />
      ) : (
        <Report
          {...data}
          onEdit={(step) => setRequest({ step, short: false })}
          onIdentity={(identity) => setData((shown) => ({ ...shown, identity }))}
        />
      )}
    </Screen>
  );
}
