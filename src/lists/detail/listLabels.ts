/*
 * Turns list records and titles into the short texts of the list page: badges, counts, year labels
 * and sort options. Most helpers take the translate function as an argument, so they work outside
 * components and can be run in English. The stats go in two steps: computeListDetailStats gathers
 * the numbers once, and the label helpers then choose the wording from that result.
 */
import { CATALOG_ARRANGE_OPTIONS, type CatalogArrangeOption } from '@/catalog/catalogArrange';
import { yearOf } from '@/core/values/calendarDay';
import { translateToEnglish } from '@/i18n/i18n';
import type { Translate } from '@/i18n/textKeys';
import type { ListItemRecord, ListRecord } from '@/lists/service/records';
import { yearSpanOf } from '@/lists/years';

type Item = Pick<ListItemRecord, 'mediaType' | 'releaseDate'>;

export type ListDetailStats = ReturnType<typeof computeListDetailStats>;

/** Where a curated list's titles come from; English in both languages. */
export function getListProviderBadge({ sourceType, itemCount, contentProvider }: ListRecord) {
  if (sourceType === 'user') return null;
  // Tested before the provider, so a curated list without a fixed count reads "Live" even when its
  // content comes from TMDB.
  if (itemCount === null) return 'Live';
  return contentProvider === 'tmdb' ? 'TMDB' : 'Editorial';
}

/** The importers mark their lists in the description: "Imported from Trakt." */
export function translateListImportBadge(t: Translate, list: Pick<ListRecord, 'description'>) {
  const description = list.description.trim();
  // Takes the shortest text up to a period or the end: "Imported from Letterboxd. My favourites."
  // gives "Letterboxd". The dot doesn't match a line break, so a source followed by a new line
  // before any period isn't found.
  const source = /^imported from\s+(.+?)(?:\.|$)/i.exec(description)?.[1];
  if (source) return t('listDetail.import.from', { source: source.trim() });
  // Fallback for looser wording: both words must occur, in any order, as in "An IMDb import. New".
  return /imdb/i.test(description) && /import/i.test(description)
    ? t('listDetail.import.imdb')
    : null;
}

/** The same in English. No screen calls this. @public */
export function listImportBadge(list: Pick<ListRecord, 'description'>) {
  return translateListImportBadge(translateToEnglish, list);
}

/** The description after "Imported from Trakt." No screen calls this. @public */
export function listDescriptionWithoutImport({ description }: Pick<ListRecord, 'description'>) {
  // Needs the closing period. Without one there is no telling where the source ends, so the text
  // is kept and just trimmed.
  return description.trim().replace(/^imported from\s+.+?\.\s*/i, '');
}

export const yearFromItem = (item: Item) => yearOf(item.releaseDate)?.toString() ?? null;

/** `countValue` is the number of films or of series, whichever is larger. */
export function computeListDetailStats(items: Item[]) {
  const movieCount = items.filter((item) => item.mediaType === 'movie').length;
  // Whatever is not a film counts as a series.
  const showCount = items.length - movieCount;
  return {
    titleCount: items.length,
    movieCount,
    showCount,
    countValue: Math.max(movieCount, showCount),
    ...yearSpanOf(items.map((item) => item.releaseDate)),
  };
}

/** Films win a tie. */
export function getListDetailCountLabel(t: Translate, stats: ListDetailStats): string {
  // The noun must fit countValue, the larger count: 2 films and 3 series give "show" with 3. An
  // empty list has neither kind and uses the neutral noun.
  const noun =
    stats.titleCount === 0 ? 'title' : stats.showCount > stats.movieCount ? 'show' : 'movie';
  return t(`listDetail.stats.${noun}`, { count: stats.countValue });
}

export function getListDetailYearLabel(
  t: Translate,
  { minYear, maxYear }: ListDetailStats,
): string {
  // Equal bounds mean a single year; a list without known years also lands on the singular.
  return t(minYear === maxYear ? 'listDetail.stats.year' : 'listDetail.stats.years');
}

export function formatListTitleCount(t: Translate, count: number): string {
  // The count is passed to the translation as well, so that the noun can agree with it.
  return `${count} ${t('listDetail.meta.title', { count })}`;
}

export function getCatalogArrangeOptions(t: Translate): CatalogArrangeOption[] {
  const labels: Record<string, Partial<CatalogArrangeOption>> = {
    recommended: { label: t('listDetail.arrange.default') },
    name: {
      label: t('listDetail.arrange.name'),
      dirLabels: { asc: t('listDetail.arrange.az'), desc: t('listDetail.arrange.za') },
    },
    release: {
      label: t('listDetail.arrange.releaseDate'),
      dirLabels: { asc: t('listDetail.arrange.oldest'), desc: t('listDetail.arrange.newest') },
    },
  };
  // Localized fields overwrite the option's own by key. An option without an entry in labels keeps
  // its original text, as spreading undefined adds nothing.
  return CATALOG_ARRANGE_OPTIONS.map((option) => ({ ...option, ...labels[option.key] }));
}

export function getCatalogArrangeOptionLocalized(t: Translate, key: string): CatalogArrangeOption {
  const options = getCatalogArrangeOptions(t);
  // An unknown key falls back to the first option, which relies on CATALOG_ARRANGE_OPTIONS never
  // being empty.
  return options.find((option) => option.key === key) ?? options[0]!;
}
