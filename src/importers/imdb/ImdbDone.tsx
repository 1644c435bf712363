import { useNavigation } from '@react-navigation/native';

import { useTranslation } from '@/i18n/useTranslation';
import { ImportDone, type Stat } from '@/importers/screenKit/importViews';

import type { ImdbImportResult } from './useImdbImport';

/** The counts of a list or ratings import. */
export function ImdbDone({ result }: { result: ImdbImportResult }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const leave = () => navigation.goBack();
  /** The first count is always shown, the others when above 0. */
  const shown = (...stats: Stat[]) =>
    [
      ...stats,
      { label: t('import.imdb.stats.couldntMatch'), value: result.notFound.length, muted: true },
    ].filter((stat, index) => index === 0 || stat.value > 0);

  if ('listId' in result) {
    const { listId, listName: name, itemsAdded: count } = result;
    return (
      <ImportDone
        heading={t(listId ? 'import.imdb.listCreated' : 'import.imdb.nothingAdded')}
        line={
          listId
            ? t('import.imdb.listCreatedSub', { name, count })
            : t('import.imdb.errors.noTitles')
        }
        stats={shown(
          { label: t('import.imdb.stats.titlesAdded'), value: count },
          { label: t('import.imdb.stats.alreadyInList'), value: result.itemsSkipped, muted: true },
        )}
        action={
          listId
            ? {
                label: t('import.common.openList'),
                onPress: () => navigation.navigate('ListDetail', { listId }),
              }
            : undefined
        }
        onDone={leave}
      />
    );
  }
  return (
    <ImportDone
      heading={t('import.imdb.ratingsImported')}
      line={t('import.imdb.ratingsImportedSub')}
      stats={shown(
        { label: t('import.imdb.stats.movieScores'), value: result.moviesRated },
        { label: t('import.imdb.stats.seriesScores'), value: result.seriesRated },
        { label: t('import.imdb.stats.episodeScores'), value: result.episodesRated },
        { label: t('import.imdb.stats.replaced'), value: result.replaced },
        { label: t('import.imdb.stats.keptExisting'), value: result.keptExisting, muted: true },
      )}
      action={{
        label: t('import.common.seeMyVotes'),
        onPress: () => navigation.navigate('MyVotes'),
      }}
      onDone={leave}
    />
  );
}
