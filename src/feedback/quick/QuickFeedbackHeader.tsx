/*
 * Shows the small prompt's subject in one row: poster, title with an optional episode line, and a
 * close button. It keeps no state; the item supplies the content and `onClose` handles the button.
 */
import { StyleSheet, View } from 'react-native';

import { episodeCode } from '@/catalog/episodeKeys';
import { posterUrl } from '@/catalog/images';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { Icon } from '@/ui/Icon';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import type { QuickFeedbackItem } from './items';

/** What the prompt asks about, and its close button. */
export function QuickFeedbackHeader({
  item,
  onClose,
}: {
  item: QuickFeedbackItem;
  onClose: () => void;
}) {
  const { t, language } = useTranslation();
  // `||` also passes over an empty still path, so the poster is used then as well.
  const picture = posterUrl(item.stillPath || item.posterPath, 'w185');
  const code = episodeCode(item.seasonNumber, item.episodeNumber);
  const name = localizedEpisodeName(item.episodeName, { language });
  // The code decides whether the second line appears: without one, the line is left out even if
  // there is a name. With a code but no name, the code stands alone without a separator.
  const meta = code && [code, name].filter(Boolean).join(' · ');

  return (
    <View style={styles.row}>
      <Poster
        uri={picture}
        width={36}
        height={54}
        radius={6}
        fallback={<Icon name="film-outline" size={18} color="gray" />}
      />
      <View style={styles.texts}>
        <Text variant="section" heading={2} numberOfLines={1}>
          {item.title}
        </Text>
        {meta && (
          <Text variant="caption" color="gray" numberOfLines={1}>
            {meta}
          </Text>
        )}
      </View>
      <IconButton
        icon="close"
        label={t('quickFeedback.close')}
        size={28}
        iconSize={16}
        background="cardAlt"
        scaleTo={1}
        dim={false}
        onPress={onClose}
      />
    </View>
  );
}

/**
 * `flex: 1` gives the texts the width left between poster and button, so a long title is cut to
 * its one line instead of pushing the button out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: 2 },
});
