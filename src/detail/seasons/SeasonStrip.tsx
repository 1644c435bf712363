import { ScrollView, StyleSheet } from 'react-native';

import { AllEpisodesCard } from './AllEpisodesCard';
import { SeasonCard } from './SeasonCard';
import type { SeasonView } from './seasonFacts';

type Props = {
  views: SeasonView[];
  /** Turns to the list; with the tapped season, if one was. */
  onShowList: (season?: number) => void;
};

/** The seasons as posters side by side. */
export function SeasonStrip({ views, onShowList }: Props) {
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

const styles = StyleSheet.create({ strip: { gap: 12, paddingHorizontal: 16 } });
