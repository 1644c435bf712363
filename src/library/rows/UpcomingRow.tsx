import { memo } from 'react';

import { epCode } from '@/catalog/episodeKeys';
import { leadingCode } from '@/i18n/leadingCode';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';

import { RowFrame, RowLine } from './RowFrame';
import { localizedNextAirLabel } from './rowLabels';
import { deriveStatus } from './rowStatus';

type Props = {
  row: ShowRow;
  onOpen: (row: ShowRow) => void;
  now: Date;
};

export const UpcomingRow = memo(function UpcomingRow({ row, onOpen, now }: Props) {
  const { t } = useTranslation();
  const { rtl } = useI18nLayout();
  const status = deriveStatus(t, row, now);
  const code = epCode(row.next_season, row.next_episode);
  const when = localizedNextAirLabel(t, row, now).toLowerCase();
  return (
    <RowFrame row={row} onOpen={onOpen}>
      <RowLine>{status.sub ?? status.label}</RowLine>
      <RowLine strong>{[code && leadingCode(code, rtl), when].filter(Boolean).join(' - ')}</RowLine>
    </RowFrame>
  );
});
