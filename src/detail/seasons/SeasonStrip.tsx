import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { CARD_WIDTH, SeasonCard } from './SeasonCard';
import type { SeasonView } from './seasonFacts';

type Props = {
  views: SeasonView[];
  /** Turns to the list; with the tapped season, if one was. */
  onShowList: (season?: number) => void;
};

/** The seasons as posters side by side. */
export function SeasonStrip({ views, onShowList }: Props) {
  const styles = useStyles(getStyles);
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.strip}
    >
      {views.map((view) => (
        <SeasonCard
          key={view.season.season_number}
          {...view}
          onPress={() => onShowList(view.season.season_number)}
        />
      ))}
      <AllEpisodesCard onPress={() => onShowList()} />
    </ScrollView>
  );
}

/** The last card of the strip; it leads to the compact list. */
function AllEpisodesCard({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <PressableScale accessibilityRole="button" onPress={onPress} style={styles.card}>
      <View style={styles.icon}>
        <Ionicons name="play-outline" size={18} color={colors.ink} />
      </View>
      <Text style={styles.title}>{t('showDetail.seasons.allEpisodes')}</Text>
      <Text style={styles.subtitle}>{t('showDetail.seasons.viewAllEpisodes')}</Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    strip: { gap: 12, paddingHorizontal: 16 },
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
    title: { fontSize: 13.5, fontWeight: '800', textAlign: 'center', color: colors.ink },
    subtitle: { marginTop: 3, fontSize: 11, textAlign: 'center', color: colors.gray },
  });
