/*
 * Shows what is being rated: a picture, the task, the title, and a line that tells which episode
 * or which kind of title it is. It works from `target` for the mode and numbers and from the other
 * props for names and pictures, and it keeps no state.
 */
import { StyleSheet, View } from 'react-native';

import { episodeCode } from '@/catalog/episodeKeys';
import { posterUrl } from '@/catalog/images';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/Icon';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import type { FeedbackTarget } from './useCast';

type Props = {
  /**
   * `EpisodeFeedbackForm` spreads all its props into this component; those not listed here are
   * ignored.
   */
  target: FeedbackTarget;
  showTitle: string | null | undefined;
  episodeName?: string | null;
  stillPath?: string | null;
  posterPath?: string | null;
};

/** What the full sheet asks about. */
export function FeedbackHeader({ target, showTitle, episodeName, stillPath, posterPath }: Props) {
  const { t, language } = useTranslation();
  const { titleMode, mediaType, seasonNumber, episodeNumber } = target;
  // The still of the episode comes first and the poster second. The icon is the fallback when
  // neither gives an address.
  const picture = posterUrl(stillPath, 'w300') ?? posterUrl(posterPath, 'w185');
  const name = localizedEpisodeName(episodeName, { language });
  // Filtering drops an absent code or name, so the separator appears only between two real parts.
  // In title mode the list is built but `kind` is shown instead.
  const episode = [episodeCode(seasonNumber, episodeNumber), name].filter(Boolean);
  // Everything but `movie` is worded as a series.
  const kind = t(`episodeFeedback.mediaType.${mediaType === 'movie' ? 'movie' : 'series'}`);

  return (
    <View style={styles.row}>
      <Poster
        uri={picture}
        width={76}
        height={104}
        fallback={<Icon name="film-outline" size={28} color="gray" />}
      />
      <View style={styles.texts}>
        <Text variant="caption" weight="800" color="primary" style={styles.task}>
          {t(`episodeFeedback.header.${titleMode ? 'rateTitle' : 'rateEpisode'}`)}
        </Text>
        <Text variant="section" size={18} heading={2} numberOfLines={2}>
          {showTitle}
        </Text>
        <Text color="gray" numberOfLines={2}>
          {titleMode ? kind : episode.join('  •  ')}
        </Text>
        <Text style={styles.hint}>{t('episodeFeedback.header.hint')}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
  // Clear of the close button in the corner.
  texts: { flex: 1, gap: 3, paddingEnd: 34 },
  task: { letterSpacing: 0.6 },
  hint: { marginTop: 2 },
});
