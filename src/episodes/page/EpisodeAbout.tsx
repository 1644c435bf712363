import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { TmdbImage } from '@/catalog/tmdbRecords';
import { useTranslation } from '@/i18n/useTranslation';
import { useTextWidth } from '@/ui/largeText';
import { Rail } from '@/ui/list/Rail';
import { Avatar } from '@/ui/pictures/Avatar';
import { Poster } from '@/ui/pictures/Poster';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { creditLines, type EpisodeCredits } from './episodeContent';

const MAX_STILLS = 15;
const PHOTO_SIZE = 76;
const CREDITS = ['director', 'writer', 'guestStars'] as const;

type Props = { overview?: string | null; credits: EpisodeCredits; stills: TmdbImage[] };

/** An episode's overview, credits, cast and stills. */
export function EpisodeAbout({ overview, credits, stills }: Props) {
  const { t } = useTranslation();
  const photoSize = useTextWidth(PHOTO_SIZE);
  const lines = creditLines(credits);
  const cast = [...credits.cast, ...credits.guestStars];
  return (
    <>
      {!!overview && (
        <View style={styles.section}>
          <SectionHeader title={t('episodeDetail.overview')} />
          <Text color="gray" weight="400" size={14} style={styles.overview}>
            {overview}
          </Text>
        </View>
      )}
      <View style={styles.section}>
        <SectionHeader title={t('episodeDetail.details')} />
        <View style={styles.credits}>
          {CREDITS.map((credit) => (
            <View key={credit} accessible style={styles.credit}>
              <Text variant="caption" color="gray">
                {t(`episodeDetail.${credit}`)}
              </Text>
              <Text weight="700" numberOfLines={2}>
                {lines[credit]}
              </Text>
            </View>
          ))}
        </View>
      </View>
      {cast.length > 0 && (
        <View style={styles.section}>
          <SectionHeader title={t('episodeDetail.castInEpisode')} />
          <Rail style={styles.rail}>
            {cast.map((person, index) => (
              <View
                key={`${person.id}:${index}`}
                accessible
                style={[styles.person, { width: photoSize }]}
              >
                <Avatar uri={posterUrl(person.profile_path, 'w185')} size={photoSize} />
                <Text variant="caption" align="center" numberOfLines={1} style={styles.name}>
                  {person.name}
                </Text>
                <Text size={10.5} color="gray" align="center" numberOfLines={1}>
                  {person.character}
                </Text>
              </View>
            ))}
          </Rail>
        </View>
      )}
      {stills.length > 0 && (
        <View style={styles.section}>
          <SectionHeader title={t('episodeDetail.images')} />
          <Rail gap={10} style={styles.rail}>
            {stills.slice(0, MAX_STILLS).map(({ file_path }) => (
              <Poster key={file_path} uri={posterUrl(file_path, 'w300')} width={160} height={90} />
            ))}
          </Rail>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  section: { marginBottom: spacing.xl },
  overview: { lineHeight: 21 },
  credits: { flexDirection: 'row', gap: spacing.md },
  credit: { flex: 1, gap: spacing.xs },
  rail: { marginHorizontal: -spacing.lg },
  person: { gap: 2 },
  name: { marginTop: spacing.xs },
});
