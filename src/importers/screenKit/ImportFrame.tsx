import { useIsFocused } from '@react-navigation/native';
import type { PropsWithChildren } from 'react';

import { useTranslation } from '@/i18n/useTranslation';
import { CANVAS } from '@/importers/complete/palette';
import { LightStatusBar } from '@/ui/screen/LightStatusBar';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { AlwaysDark } from '@/ui/theme/ThemeProvider';

type Props = PropsWithChildren<{ title: string; isRunning: boolean; onBack?: () => void }>;

/** The background and header of an import screen, dark in both themes. */
export function ImportFrame({ title, isRunning, onBack, children }: Props) {
  const { t } = useTranslation();
  const isFocused = useIsFocused();
  return (
    <AlwaysDark>
      <Screen style={{ backgroundColor: CANVAS }}>
        {isFocused && <LightStatusBar />}
        <ScreenHeader
          title={title}
          centered
          onBack={onBack}
          backLabel={t('import.common.goBack')}
          backDisabled={isRunning}
        />
        {children}
      </Screen>
    </AlwaysDark>
  );
}
