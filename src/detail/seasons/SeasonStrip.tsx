import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Rail } from '@/ui/list/Rail';
import { Text } from '@/ui/Text';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CARD_WIDTH, SeasonCard } from './SeasonCard';
import type { SeasonView } from './seasonFacts';

type Props = {
  views: SeasonView[];
  /** Switches to the list, opening the tapped season if there is one. */
  onShowList: (season?: number) => void;
};

/** The seasons as posters side by side. */
export function SeasonStrip({ views, onShowList }: Props) {
  return (
    <Rail>
      {views.map((view) => (
        <SeasonCard
          key={view.season.season_number}
          {...view}
          onPress={() => onShowList(view.season.season_number)}
        />
      ))}
      <AllEpisodesCard onPress={() => onShowList()} />
    </Rail>
  );
}

/** The last card of the strip; it leads to the compact list. */
function AllEpisodesCard({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <PressableScale accessibilityRole="button" onPress={onPress} style={styles.card}>
      <View style={styles.icon}>
        <Icon name="play-outline" size={18} />
      </View>
      <Text weight="800" align="center">
        {t('showDetail.seasons.allEpisodes')}
      </Text>
      <Text size={11} weight="400" color="gray" align="center" style={styles.subtitle}>
        {t('showDetail.seasons.viewAllEpisodes')}
      </Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      width: CARD_WIDTH,
      aspectRatio: 2 / 3,
      alignItems: 'center',
      justifyContent: 'center',
      padding: 10,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    icon: {
      width: 40,
      height: 40,
      alignItems: 'center',
      justifyContent: 'center',
      marginBottom: 10,
      borderRadius: 20,
      backgroundColor: colors.cardAlt,
    },
    subtitle: { marginTop: 3 },
  });
