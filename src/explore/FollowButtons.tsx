import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { darkColors, spacing } from '@/ui/theme/theme';

import type { FollowControl } from './useFollowState';

type Props = { follow: FollowControl; texts: 'personDetail' | 'entityDetail' };

/** Follow and Favorite, on a dark hero. */
export function FollowButtons({ follow, texts }: Props) {
  const { t } = useTranslation();
  const { isFollowing, isFavorite, isUnknown, isDisabled, toggle } = follow;
  if (isUnknown) return null;
  const shared = { size: 'small', pill: true, haptic: true, disabled: isDisabled } as const;
  const isFilledWhite = isFollowing && texts === 'entityDetail';
  return (
    <View style={styles.row}>
      <Button
        {...shared}
        variant={isFollowing && !isFilledWhite ? 'outline' : 'primary'}
        icon={isFollowing ? 'checkmark' : 'add'}
        label={t(`${texts}.${isFollowing ? 'following' : 'follow'}`)}
        onPress={() => toggle('isFollowing')}
        style={[styles.button, isFollowing && styles.glass, isFilledWhite && styles.white]}
      />
      <Button
        {...shared}
        variant="outline"
        icon={isFavorite ? 'star' : 'star-outline'}
        color={isFavorite ? 'primary' : 'ink'}
        label={t(`${texts}.favorite`)}
        accessibilityState={{ selected: isFavorite }}
        onPress={() => toggle('isFavorite')}
        style={[styles.button, styles.glass, isFavorite && styles.favorite]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, maxWidth: 280 },
  // A write is brief: dimming the buttons for it would only flicker.
  button: { flexGrow: 1, paddingHorizontal: spacing.sm, opacity: 1 },
  glass: { borderColor: 'rgba(255,255,255,0.3)', backgroundColor: 'rgba(255,255,255,0.12)' },
  white: { borderColor: '#FFFFFF', backgroundColor: '#FFFFFF' },
  favorite: { borderColor: darkColors.primary },
});
