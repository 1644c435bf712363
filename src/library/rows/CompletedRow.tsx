import { memo } from 'react';

import { useTranslation } from '@/i18n/useTranslation';

import { completedOnLabel } from '../rowLabels';
import type { ShowRow } from '../showCategories';
import { yearsAndSeasons } from './LibraryRow';
import { RowFrame, RowLine } from './RowFrame';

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
