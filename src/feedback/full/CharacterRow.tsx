/*
 * Shows the cast as a scrolling row of radio-style pictures and ends it with one extra choice for
 * a character who is not listed. The row holds no selection of its own: the parent answers
 * `isChosen` for each choice and receives the tapped choice through `onPress`. A null cast gives a
 * spinner, while an empty cast still gives a row with just the extra choice, so a cast that fails
 * to load does not block an answer.
 */
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useLineLimit, useTextWidth } from '@/ui/largeText';
import { Rail } from '@/ui/list/Rail';
import { Avatar } from '@/ui/pictures/Avatar';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { CharacterChoice } from './useCast';

type Props = {
  /** Null while the cast loads. */
  cast: CharacterChoice[] | null;
  isChosen: (choice: CharacterChoice) => boolean;
  onPress: (choice: CharacterChoice) => void;
};

/** The cast to choose a favourite from, and "Others" at its end. */
export function CharacterRow({ cast, isChosen, onPress }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // Both hooks above must stay before this return, because React needs the same hooks in the same
  // order on each render, with or without a cast.
  if (!cast) return <Spinner label={t('episodeFeedback.cast.loading')} style={styles.loading} />;
  // The key cannot clash with those from `useCast`, which have the form `p-<id>`. The null id also
  // makes `Character` draw the ellipsis instead of the avatar's own fallback.
  const others = { key: 'others', id: null, name: t('episodeFeedback.cast.others') };
  return (
    <Rail gap={10} overhang={2} style={styles.bleed}>
      {[...cast, { ...others, profilePath: null }].map((choice) => (
        <Character
          key={choice.key}
          choice={choice}
          chosen={isChosen(choice)}
          onPress={() => onPress(choice)}
        />
      ))}
    </Rail>
  );
}

type CharacterProps = { choice: CharacterChoice; chosen: boolean; onPress: () => void };

/**
 * `useLineLimit` is called inside the JSX below. That works because it stands outside the `chosen
 * &&` condition and so runs on each render.
 */
function Character({ choice, chosen, onPress }: CharacterProps) {
  const styles = useStyles(getStyles);
  const width = useTextWidth(64);
  const picture = posterUrl(choice.profilePath, 'w185');
  return (
    <PressableScale
      accessibilityRole="radio"
      accessibilityLabel={choice.name}
      accessibilityState={{ checked: chosen }}
      onPress={onPress}
      style={[styles.character, { width }]}
    >
      <View style={[styles.frame, chosen && styles.chosenFrame]}>
        <Avatar
          uri={picture}
          name={choice.name}
          size={52}
          fallback={
            choice.id === null ? (
              <Icon name="ellipsis-horizontal" size={22} color="gray" />
            ) : undefined
          }
        />
      </View>
      {chosen && (
        <View style={styles.badge}>
          <Icon name="checkmark" size={11} color="onPrimary" />
        </View>
      )}
      <Text
        variant="caption"
        color={chosen ? 'primary' : 'gray'}
        style={styles.name}
        numberOfLines={useLineLimit()}
      >
        {choice.name}
      </Text>
    </PressableScale>
  );
}

/**
 * The avatar of 52 and a border of 2 on both sides make 56, so a radius of 28 gives a circle. The
 * border is transparent when not chosen, which keeps the size the same on selection. The badge
 * ends level with the frame: 38 + 18 = 56.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    loading: { height: 76 },
    // The row runs to the edges of the sheet, to show that it scrolls.
    bleed: { marginHorizontal: -spacing.lg },
    character: { alignItems: 'center', gap: 6 },
    frame: { borderWidth: 2, borderColor: 'transparent', borderRadius: 28 },
    chosenFrame: { borderColor: colors.primary },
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
    name: { maxWidth: 64 },
  });
