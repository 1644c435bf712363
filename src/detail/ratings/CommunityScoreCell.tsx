import { Image } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';

import { formatVondrelScore } from '@/catalog/communityScore';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';
import { VondrelLogo } from '@/ui/VondrelLogo';

import { getRatingCellStyles } from './ratingCellStyles';
import { votesLabel } from './ratingEntries';

type Props = { score?: number | null; votes: number; onPress: () => void };

/** The members' score, or an empty ring that asks for the first one. */
export function CommunityScoreCell({ score, votes, onPress }: Props) {
  const { t } = useTranslation();
  const { writingDirection } = useI18nLayout();
  const cell = useStyles(getRatingCellStyles);
  const styles = useStyles(getStyles);
  const text = formatVondrelScore(score);
  const name = t('showDetail.ratings.vondrel');

  return (
    <View style={cell.cell}>
      <PressableScale
        scaleTo={SCALE.pressIcon}
        accessibilityRole="button"
        accessibilityLabel={text ? `Vondrel Score ${text}` : undefined}
        onPress={onPress}
        style={cell.figure}
      >
        {text ? (
          <>
            <Image
              source={require('../../../assets/ratings/vondrel-score-icon.png')}
              style={styles.icon}
            />
            <Text style={cell.value}>{text}</Text>
          </>
        ) : (
          <View style={styles.ring}>
            <VondrelLogo size={11} />
          </View>
        )}
      </PressableScale>
      <Text style={[cell.label, { writingDirection }]} numberOfLines={1}>
        {text ? votesLabel(t, votes, name) : name}
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    icon: { width: 22, height: 22, borderRadius: 6 },
    ring: {
      width: 28,
      height: 28,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderColor: colors.border,
      borderRadius: 14,
      opacity: 0.55,
    },
  });
