import type { MediaType } from '@/catalog/tmdbRecords';
import { settings } from '@/core/settings';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { shareText } from '@/platform/shareText';

type Shared = { title: string; mediaType: MediaType; tmdbId: number | undefined };

/** Shares the name of a title, with its public page once its record is known. */
export async function shareTitle({ title, mediaType, tmdbId }: Shared): Promise<void> {
  const address = `${settings.tmdbWebBaseUrl}/${mediaType}/${tmdbId}`;
  const isCopied = await shareText(tmdbId ? `${title} — ${address}` : title);
  if (isCopied) showDialog(translate('showDetail.hero.linkCopied'));
}
