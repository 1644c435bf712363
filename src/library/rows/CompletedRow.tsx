import { memo } from 'react';

import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';

import { yearsAndSeasons } from './LibraryListRow';
import { RowFrame, RowLine } from './RowFrame';
import { completedOnLabel } from './rowLabels';

type Props = { row: ShowRow; onOpen: (row: ShowRow) => void };

export const CompletedRow = memo(function CompletedRow({ row, onOpen }: Props) {
  const { t } = useTranslation();
  return (
    <RowFrame row={row} onOpen={onOpen}>
      <RowLine strong>{yearsAndSeasons(t, row)}</RowLine>
      <RowLine>{completedOnLabel(t, row)}</RowLine>
    </RowFrame>
  );
});
