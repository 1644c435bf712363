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
      { label: t('import.imdb.stats.couldntSave'), value: result.failed, muted: true },
    ].filter((stat, index) => index === 0 || stat.value > 0);

  if ('listId' in result) {
    const { listId, listName: name, listSize: count, itemsAdded, itemsSkipped, failed } = result;
    const isFailure = failed > 0 && itemsAdded + itemsSkipped === 0;
    const line = listId
      ? t('import.imdb.listCreatedSub', { name, count })
      : t('import.imdb.errors.noTitles');
    return (
      <ImportDone
        isFailure={isFailure}
        heading={t(itemsAdded ? 'import.imdb.listCreated' : 'import.common.nothingAdded')}
        line={isFailure ? t('import.common.nothingSaved') : line}
        stats={shown(
          { label: t('import.imdb.stats.titlesAdded'), value: itemsAdded },
          { label: t('import.imdb.stats.alreadyInList'), value: itemsSkipped, muted: true },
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
  const { moviesRated, seriesRated, episodesRated, replaced, keptExisting, failed } = result;
  const saved = moviesRated + seriesRated + episodesRated + replaced + keptExisting;
  const nothingLine = t(failed ? 'import.common.nothingSaved' : 'import.imdb.noScores');
  return (
    <ImportDone
      isFailure={!saved}
      heading={t(saved ? 'import.imdb.ratingsImported' : 'import.common.nothingAdded')}
      line={saved ? t('import.imdb.ratingsImportedSub') : nothingLine}
      stats={shown(
        { label: t('import.imdb.stats.movieScores'), value: moviesRated },
        { label: t('import.imdb.stats.seriesScores'), value: seriesRated },
        { label: t('import.imdb.stats.episodeScores'), value: episodesRated },
        { label: t('import.imdb.stats.replaced'), value: replaced },
        { label: t('import.imdb.stats.keptExisting'), value: keptExisting, muted: true },
        {
          label: t('import.imdb.stats.datesUnreadable'),
          value: result.unreadableDates,
          muted: true,
        },
      )}
      action={
        saved
          ? {
              label: t('import.common.seeMyVotes'),
              onPress: () => navigation.navigate('MyVotes'),
            }
          : undefined
      }
      onDone={leave}
    />
  );
}
