import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { FrameImage } from '@/ui/FrameImage';
import { PressableScale } from '@/ui/PressableScale';
import { radius, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = { title: string; posterPath: string | null | undefined; onPress: () => void };

/** A similar title. */
export function RecommendationCard({ title, posterPath, onPress }: Props) {
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const poster = posterUrl(posterPath, 'w185');
  return (
    <PressableScale accessibilityRole="button" onPress={onPress} style={styles.card}>
      <View style={styles.poster}>
        {poster ? (
          <FrameImage source={poster} />
        ) : (
          <Ionicons name="film-outline" size={24} color="#FFFFFF" />
        )}
      </View>
      <Text style={[styles.title, { textAlign }]} numberOfLines={2}>
        {title}
      </Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { width: 92 },
    poster: {
      width: 92,
      height: 130,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: radius.sm,
      backgroundColor: '#5B4B8A',
    },
    title: { marginTop: 6, fontSize: 12, lineHeight: 16, fontWeight: '600', color: colors.ink },
  });
