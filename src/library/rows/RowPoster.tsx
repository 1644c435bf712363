import type { ComponentProps } from 'react';

import { posterUrl } from '@/catalog/images';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { DURATION } from '@/ui/motion/motion';
import { Poster } from '@/ui/pictures/Poster';

type Props = Omit<ComponentProps<typeof Poster>, 'uri'> & {
  row: Pick<LibraryTvRow, 'id' | 'poster_path'>;
};

/** A library row's poster, or a plain tile of the same size. */
export function RowPoster({ row, ...poster }: Props) {
  return (
    <Poster
      uri={posterUrl(row.poster_path)}
      recyclingKey={row.id}
      transition={DURATION.cut}
      fallback={null}
      {...poster}
    />
  );
}
