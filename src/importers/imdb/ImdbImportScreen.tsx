import { StyleSheet } from 'react-native';

import { settings } from '@/core/settings';
import { useTranslation } from '@/i18n/useTranslation';
import { formatImdbMatchingProgress } from '@/importers/progress/importTexts';
import { ImportFrame } from '@/importers/screenKit/ImportFrame';
import { ImportRunning } from '@/importers/screenKit/ImportRunning';
import {
  AccentButton,
  ErrorLine,
  ExportSteps,
  ImportPage,
} from '@/importers/screenKit/importViews';
import { OptionRow } from '@/ui/controls/OptionRow';
import { TextField } from '@/ui/controls/TextField';
import type { IconName } from '@/ui/iconName';
import { IconTile } from '@/ui/pictures/IconTile';
import { darkColors, radius, spacing } from '@/ui/theme/theme';

import { ImdbDone } from './ImdbDone';
import { type ImdbImportStep, useImdbImport } from './useImdbImport';

const MAX_LIST_NAME = 80;

/** Where the header's back button leads; from the other steps it leaves the screen. */
const PREVIOUS_STEP: Partial<Record<ImdbImportStep, ImdbImportStep>> = {
  type: 'idle',
  name: 'type',
  'ratings-confirm': 'type',
};

type OptionProps = {
  icon: IconName;
  option: 'optionList' | 'optionRatings' | 'keepScores' | 'replaceScores';
  count?: number;
  onPress: () => void;
};

function OptionCard({ icon, option, count, onPress }: OptionProps) {
  const { t } = useTranslation();
  return (
    <OptionRow
      leading={<IconTile icon={icon} tint="accent" size={44} iconSize={22} round />}
      label={t(`import.imdb.${option}.title`)}
      caption={t(`import.imdb.${option}.sub`, { count })}
      chevron
      onPress={onPress}
      style={styles.option}
      labelStyle={styles.optionLabel}
    />
  );
}

export function ImdbImportScreen() {
  const { t } = useTranslation();
  const imdb = useImdbImport();
  const { step, goTo, file, listName, error, progress, result, run } = imdb;
  const previous = PREVIOUS_STEP[step];
  const count = file?.stats.total;

  return (
    <ImportFrame
      title={t('import.imdb.title')}
      isRunning={run.isRunning}
      onBack={previous && (() => goTo(previous))}
    >
      {step === 'idle' && (
        <ImportPage
          icon="film-outline"
          heading={t('import.imdb.heroTitle')}
          line={t('import.imdb.heroSub')}
        >
          <ExportSteps
            title={t('import.imdb.stepsTitle')}
            steps={[
              t('import.imdb.steps.openList'),
              t('import.imdb.steps.export'),
              t('import.imdb.steps.download'),
            ]}
            linkLabel={t('import.imdb.openImdb')}
            url={`${settings.imdbWebsiteUrl}/list/watchlist`}
          />
          <ErrorLine error={error} />
          <AccentButton
            icon="document-outline"
            label={t('import.common.chooseCsv')}
            onPress={imdb.pickAndParse}
          />
        </ImportPage>
      )}
      {step === 'type' && (
        <ImportPage
          heading={t('import.imdb.whatIsFile')}
          line={t('import.imdb.foundTitles', { count, fileName: file?.name || 'imdb.csv' })}
        >
          <OptionCard icon="list-outline" option="optionList" onPress={() => goTo('name')} />
          <OptionCard
            icon="star-outline"
            option="optionRatings"
            count={file?.stats.rated}
            onPress={() => goTo('ratings-confirm')}
          />
        </ImportPage>
      )}
      {step === 'ratings-confirm' && (
        <ImportPage heading={t('import.imdb.existingScores')} line={t('import.imdb.replacePrompt')}>
          <OptionCard
            icon="shield-checkmark-outline"
            option="keepScores"
            onPress={() => imdb.startRatingsImport(false)}
          />
          <OptionCard
            icon="sync-outline"
            option="replaceScores"
            onPress={() => imdb.startRatingsImport(true)}
          />
          <ErrorLine error={error} />
        </ImportPage>
      )}
      {step === 'name' && (
        <ImportPage
          heading={t('import.imdb.nameList')}
          line={t('import.imdb.titlesWillAdd', { count })}
        >
          <TextField
            accessibilityLabel={t('import.imdb.nameList')}
            placeholder={t('import.imdb.listPlaceholder')}
            value={listName}
            onChangeText={imdb.setListName}
            autoFocus
            returnKeyType="done"
            maxLength={MAX_LIST_NAME}
            onSubmitEditing={imdb.startListImport}
          />
          <ErrorLine error={error} />
          <AccentButton
            label={t('import.common.createList')}
            disabled={!listName.trim()}
            onPress={imdb.startListImport}
          />
        </ImportPage>
      )}
      {step === 'importing' && (
        <ImportRunning
          progress={progress}
          label={formatImdbMatchingProgress(t, progress.done, progress.total)}
          caption={listName}
          cancelling={run.cancelling}
          onCancel={run.cancel}
        />
      )}
      {step === 'done' && result && <ImdbDone result={result} />}
    </ImportFrame>
  );
}

const styles = StyleSheet.create({
  option: {
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.lg,
    borderColor: darkColors.border,
    borderRadius: radius.lg,
    backgroundColor: darkColors.card,
  },
  optionLabel: { fontWeight: '700' },
});
