import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { type ScrollView, StyleSheet } from 'react-native';

import type { Action } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { MoodIcon } from '@/taste/MoodIcon';
import { localizedMood, localizedMoodById, type MoodId, MOODS } from '@/taste/vocabulary';
import { WantsToKnow } from '@/taste/WantsToKnow';
import { Button } from '@/ui/controls/Button';
import { OptionRow } from '@/ui/controls/OptionRow';
import { ScrollPage } from '@/ui/list/List';
import { IconTile } from '@/ui/pictures/IconTile';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { PicksView } from './PicksView';
import { useWhatToWatch } from './useWhatToWatch';

/** Asks for the mood of the day, once, and shows the picks for it. */
export function WhatToWatchScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { visit, picks, aiPending, choice, askMood, ...load } = useWhatToWatch(() =>
    navigation.goBack(),
  );
  return (
    <Screen>
      <ScreenHeader>
        {visit?.phase === 'gate' && (
          <Button variant="link" color="gray" label={t('taste.flow.skip')} onPress={askMood} />
        )}
      </ScreenHeader>
      {!visit &&
        (load.error === null ? (
          <Spinner fill size="large" />
        ) : (
          <ErrorState message={t('common.screenLoadFailed')} onRetry={load.reload} />
        ))}
      {visit?.phase === 'gate' && <Gate />}
      {visit?.phase === 'mood' && (
        <MoodList chosen={visit.chosenMood} yesterday={visit.yesterdayMood} choice={choice} />
      )}
      {visit?.phase === 'picks' && picks && (
        <PicksView
          picks={picks}
          aiPending={aiPending}
          onChangeMood={askMood}
          onRetry={load.reload}
        />
      )}
    </Screen>
  );
}

function Gate() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const openWizard = () =>
    navigation.navigate('Profile', {
      screen: 'MyTaste',
      params: { startWizard: true, short: true },
      initial: false,
    });
  return (
    <ScrollPage inset={spacing.xl} contentContainerStyle={styles.gate}>
      <WantsToKnow heading={1} size={30} />
      <Text size={15} color="gray">
        {t('taste.flow.gateSub')}
      </Text>
      <Button
        pill
        size="large"
        label={t('taste.flow.answerThem')}
        onPress={openWizard}
        style={styles.answer}
      />
    </ScrollPage>
  );
}

type MoodListProps = { chosen: MoodId | null; yesterday: MoodId | null; choice: Action<[MoodId]> };

function MoodList({ chosen, yesterday, choice }: MoodListProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const again = localizedMoodById(t, yesterday);
  const page = useRef<ScrollView>(null);
  // On a small screen the lines below the moods are out of sight.
  function revealStatus() {
    if (choice.isBusy || choice.error) page.current?.scrollToEnd();
  }
  return (
    <ScrollPage ref={page} onContentSizeChange={revealStatus} contentContainerStyle={styles.moods}>
      <Text variant="title" heading={1} size={26}>
        {t('taste.mood.title')}
      </Text>
      <Text color="gray" style={styles.sub}>
        {t('taste.mood.sub')}
      </Text>
      {again && (
        <OptionRow
          leading={<MoodIcon mood={again.id} size={18} />}
          label={t('taste.mood.sameAsYesterday', { mood: again.label })}
          disabled={choice.isBusy}
          onPress={() => choice.run(again.id)}
          style={styles.yesterday}
        />
      )}
      {MOODS.map((mood) => localizedMood(t, mood)).map(({ id, icon, label, detail }) => (
        <OptionRow
          key={id}
          leading={<IconTile round icon={icon} size={44} iconSize={22} />}
          label={label}
          caption={detail}
          selected={id === chosen}
          disabled={choice.isBusy}
          onPress={() => choice.run(id)}
          style={[styles.mood, id === chosen && styles.chosen]}
          labelStyle={styles.moodLabel}
        />
      ))}
      {!!choice.error && (
        <Text color="danger" align="center" role="alert">
          {choice.error}
        </Text>
      )}
      {choice.isBusy && (
        <Text role="alert" color="gray" align="center">
          {t('taste.mood.finding')}
        </Text>
      )}
    </ScrollPage>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    gate: { justifyContent: 'center', gap: spacing.md },
    answer: { marginTop: spacing.lg },
    moods: { gap: 10, paddingTop: spacing.sm },
    sub: { marginTop: -4, marginBottom: spacing.sm },
    yesterday: { borderStyle: 'dashed', borderColor: colors.gray },
    mood: { paddingVertical: spacing.md, borderColor: colors.border, backgroundColor: colors.card },
    moodLabel: { fontWeight: '700' },
    chosen: { borderColor: colors.primary },
  });
