import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { dateText } from '@/core/values/dateText';
import { useTranslation } from '@/i18n/useTranslation';
import { selectionTick } from '@/platform/haptics';
import { Chip } from '@/ui/controls/Chip';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { ScrollPage } from '@/ui/list/List';
import { Rail } from '@/ui/list/Rail';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { NoticeCard, PeriodRecap } from './PeriodRecap';
import {
  choosePeriod,
  latestOf,
  listMyRecaps,
  LOCKED_INDEX,
  periodLabel,
  periodsOf,
  type RecapChoice,
  type RecapIndex,
  type RecapKind,
} from './recaps';

declare global {
  interface RouteParams {
    Recap: { kind?: RecapKind; period?: string | null } | undefined;
  }
}

/** What the member watched in a past month or year. */
export function RecapScreen() {
  const { t, language } = useTranslation();
  const params = useRouteParams('Recap');
  const asked: RecapChoice = {
    kind: params?.kind === 'year' ? 'year' : 'month',
    period: params?.period ?? null,
  };
  const [picked, setPicked] = useState<RecapChoice>();
  const listing = useFocusLoad(listMyRecaps, {
    tag: '[recap] list failed:',
    key: asked,
    onForeground: false,
    onLoad: () => setPicked(undefined),
  });
  const index = listing.data ?? LOCKED_INDEX;
  const { kind, period } = picked ?? choosePeriod(index, asked);
  const periods = [...periodsOf(index, kind)].reverse();
  const isUnlocked = kind === 'year' ? index.yearlyUnlocked : index.monthlyUnlocked;

  function pick(choice: RecapChoice) {
    selectionTick();
    setPicked(choice);
  }

  return (
    <Screen>
      <ScreenHeader title={t('recap.title')} />
      {listing.isLoading ? (
        <Spinner fill size="large" />
      ) : !listing.data ? (
        <ErrorState message={listing.error ?? ''} onRetry={listing.reload} />
      ) : (
        <ScrollPage contentContainerStyle={styles.page}>
          <SegmentedBar<RecapKind>
            variant="track"
            segments={[
              { key: 'month', label: t('recap.monthly') },
              { key: 'year', label: t('recap.yearly') },
            ]}
            value={kind}
            onChange={(next) => pick(latestOf(index, next))}
          />
          {!isUnlocked ? (
            <LockedCard index={index} kind={kind} />
          ) : !period || periods.length === 0 ? (
            <NoticeCard message={t('recap.noPeriods', { period: t(`recap.periods.${kind}s`) })} />
          ) : (
            <>
              <Rail key={kind} gap={spacing.sm} overhang={5} style={styles.periods}>
                {periods.map((entry) => (
                  <Chip
                    key={entry.period}
                    variant="tinted"
                    height={34}
                    label={periodLabel(entry, language)}
                    selected={entry.period === period}
                    onPress={() => pick({ kind, period: entry.period })}
                  />
                ))}
              </Rail>
              <PeriodRecap kind={kind} period={period} />
            </>
          )}
        </ScrollPage>
      )}
    </Screen>
  );
}

function LockedCard({ index, kind }: { index: RecapIndex; kind: RecapKind }) {
  const { t, language } = useTranslation();
  const isYear = kind === 'year';
  const unlocksAt = isYear ? index.yearlyUnlocksAt : index.monthlyUnlocksAt;
  const date =
    unlocksAt &&
    dateText(new Date(unlocksAt), { month: 'short', day: 'numeric', year: 'numeric' }, language);
  return (
    <NoticeCard
      icon="lock-closed-outline"
      title={t(isYear ? 'recap.yearlyRecap' : 'recap.monthlyRecap')}
      message={t(isYear ? 'recap.unlockYearly' : 'recap.unlockMonthly')}
    >
      {!!date && (
        <Text weight="700" color="primary" align="center">
          {t('recap.availableOn', { date })}
        </Text>
      )}
    </NoticeCard>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, paddingTop: spacing.xs },
  periods: { marginHorizontal: -spacing.lg },
});
