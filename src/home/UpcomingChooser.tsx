import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { OptionRow } from '@/ui/controls/OptionRow';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { openLibrarySegment, openMoviesSegment } from './homeLinks';

const TITLE = 'See All Upcoming';

/** Leads to all coming episodes or all coming films. English in every locale. */
export function UpcomingChooser({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const navigation = useNavigation();

  function openShows() {
    onClose();
    openLibrarySegment(navigation, 'waiting');
  }

  function openMovies() {
    onClose();
    openMoviesSegment(navigation, 'upcoming');
  }

  return (
    <BottomSheet visible={visible} label={TITLE} dim={0.6} onClose={onClose}>
      <View style={styles.options}>
        <Text variant="caption" color="gray" heading={2} style={styles.title}>
          {TITLE}
        </Text>
        <OptionRow icon="tv-outline" label="TV Shows" chevron onPress={openShows} />
        <OptionRow icon="film-outline" label="Movies" chevron onPress={openMovies} />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  options: { paddingHorizontal: spacing.sm },
  title: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm, textTransform: 'uppercase' },
});
