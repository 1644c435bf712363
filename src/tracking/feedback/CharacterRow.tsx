/*
 * Lays out a horizontal strip of faces from which one can be picked, with a spinner in its place
 * until the cast has arrived. The strip keeps no selection of its own: it asks `isChosen` about
 * each choice as it renders and hands taps back through `onPress`, so a new mark appears once the
 * parent renders again with a changed answer. An entry for "Others" is put after the cast and goes
 * through the same two callbacks as the rest.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Image } from 'expo-image';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import type { CharacterChoice } from './useCast';

type Props = {
  /** Null while the cast loads. */
  cast: CharacterChoice[] | null;
  /**
   * Asked for the "Others" entry too, whose `id` is null, so an answer that compares ids has to
   * tell that apart from nothing being chosen.
   */
  isChosen: (choice: CharacterChoice) => boolean;
  onPress: (choice: CharacterChoice) => void;
};

/** The cast to choose a favourite from, and "Others" at its end. */
export function CharacterRow({ cast, isChosen, onPress }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  if (!cast) {
    return (
      <View
        style={styles.loading}
        accessible
        accessibilityLabel={t('episodeFeedback.cast.loading')}
      >
        <ActivityIndicator color={colors.primary} />
      </View>
    );
  }
  // Built on each render so that its name follows the current language. The fixed key 'others'
  // also serves as the React key and must not occur in the cast. With an empty cast this entry
  // stands alone.
  const others = { key: 'others', id: null, name: t('episodeFeedback.cast.others') };
  // `handled` lets a tap choose a character while the keyboard is open, where the default would
  // spend that first tap on closing the keyboard.
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.bleed}
      contentContainerStyle={styles.row}
    >
      {[...cast, { ...others, profilePath: null }].map((choice) => (
        <Character
          key={choice.key}
          choice={choice}
          chosen={isChosen(choice)}
          onPress={() => onPress(choice)}
        />
      ))}
    </ScrollView>
  );
}

type CharacterProps = { choice: CharacterChoice; chosen: boolean; onPress: () => void };

function Character({ choice, chosen, onPress }: CharacterProps) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  // A picture wins if there is one. Without it, a null id gets the ellipsis and a cast member gets
  // the first character of the name. Spreading the name splits it by code point, so a character
  // outside the basic plane isn't cut in half; an empty name gives '?'.
  const picture = posterUrl(choice.profilePath, 'w185');
  return (
    <PressableScale
      accessibilityRole="radio"
      accessibilityLabel={choice.name}
      accessibilityState={{ checked: chosen }}
      onPress={onPress}
      style={styles.character}
    >
      <View style={[styles.frame, chosen && styles.chosenFrame]}>
        {picture ? (
          <Image source={picture} style={styles.picture} contentFit="cover" />
        ) : choice.id === null ? (
          <Ionicons name="ellipsis-horizontal" size={22} color={colors.gray} />
        ) : (
          <Text style={styles.initial}>{[...choice.name][0] ?? '?'}</Text>
        )}
      </View>
      {chosen && (
        <View style={styles.badge}>
          <Ionicons name="checkmark" size={11} color={colors.onPrimary} />
        </View>
      )}
      <Text style={[styles.name, chosen && styles.chosenName]} numberOfLines={1}>
        {choice.name}
      </Text>
    </PressableScale>
  );
}

/**
 * The frame has a transparent border from the start, so choosing a face colours it without moving
 * anything. The badge sits outside the frame, which clips its content: 38 from the top plus its
 * height of 18 meets the frame's lower edge at 56, and `end: 4` is the margin left by a 56 wide
 * frame in a 64 wide column.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    loading: { height: 76, justifyContent: 'center' },
    // The row runs to the edges of the sheet, so that it shows that there is more.
    bleed: { marginHorizontal: -spacing.lg, flexGrow: 0 },
    row: { gap: spacing.sm + 2, paddingHorizontal: spacing.lg, paddingTop: 2 },
    character: { width: 64, alignItems: 'center', gap: 6 },
    frame: {
      width: 56,
      height: 56,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderWidth: 2,
      borderColor: 'transparent',
      borderRadius: 28,
      backgroundColor: colors.cardAlt,
    },
    chosenFrame: { borderColor: colors.primary },
    picture: { width: 56, height: 56 },
    initial: { color: colors.gray, fontSize: 20, fontWeight: '800' },
    badge: {
      position: 'absolute',
      top: 38,
      end: 4,
      width: 18,
      height: 18,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2,
      borderColor: colors.bg,
      borderRadius: 9,
      backgroundColor: colors.primary,
    },
    name: { ...typography.caption, maxWidth: 64, color: colors.gray },
    chosenName: { color: colors.primary },
  });
