import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';

import type { TmdbImage, TmdbSearchResult } from '@/catalog/tmdbRecords';
import { errorMessage } from '@/core/backend/errorMessage';
import { useLoad } from '@/core/loading/useLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { useAppWidth } from '@/platform/useAppWidth';
import { List } from '@/ui/list/List';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { Spinner } from '@/ui/states/Spinner';
import { spacing } from '@/ui/theme/theme';

export const SEARCH_DELAY_MS = 350;

export const hasArtwork = (hit: TmdbSearchResult) => Boolean(hit.poster_path || hit.backdrop_path);

/** The cell width and the list props of a picker's grid. */
export function useGrid(columns: number) {
  const free = useAppWidth() - 2 * spacing.lg - (columns - 1) * spacing.sm;
  return {
    width: Math.floor(free / columns),
    listProps: {
      numColumns: columns,
      columnWrapperStyle: styles.row,
      contentContainerStyle: styles.grid,
    },
  };
}

type Props = {
  title: string;
  columns: number;
  loadImages: () => Promise<TmdbImage[] | undefined>;
  /** The image that the search showed; it comes first if the list lacks it. */
  mainPath: string | null | undefined;
  renderImage: (image: { path: string; width: number; label: string }) => ReactElement;
  emptyText?: string;
  onEmpty: () => void;
  onClose: () => void;
};

/** The images of one title or person. A response that arrives after it has closed is dropped. */
export function ImageGallery(props: Props) {
  const { title, columns, loadImages, mainPath, renderImage, emptyText, onEmpty, onClose } = props;
  const { t } = useTranslation();
  const { width, listProps } = useGrid(columns);
  const { data: paths } = useLoad(
    async () => {
      const listed = ((await loadImages()) ?? []).map((image) => image.file_path).filter(Boolean);
      return mainPath && !listed.includes(mainPath) ? [mainPath, ...listed] : listed;
    },
    {
      tag: '[ImageGallery] load failed:',
      onLoad: (loaded) => loaded.length === 0 && onEmpty(),
      onError(error) {
        showDialog(t('backdropPicker.alerts.loadImages'), errorMessage(error));
        onClose();
      },
    },
  );

  return (
    <>
      <ScreenHeader title={title} onBack={onClose} />
      {paths ? (
        <List
          {...listProps}
          data={paths}
          keyExtractor={(path) => path}
          renderItem={({ item: path, index }) =>
            renderImage({ path, width, label: `${title} ${index + 1}` })
          }
          ListEmptyComponent={<EmptyState message={emptyText} />}
        />
      ) : (
        <Spinner fill />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing.sm },
  grid: { gap: spacing.sm, paddingTop: spacing.sm },
});
