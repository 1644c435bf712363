import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { TmdbCastMember } from '@/catalog/tmdbRecords';
import { FrameImage } from '@/ui/FrameImage';
import { PressableScale } from '@/ui/PressableScale';
import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

type Props = { person: TmdbCastMember; onPress?: () => void };

/** An actor and the part they play. */
export function CastCard({ person, onPress }: Props) {
  const styles = useStyles(getStyles);
  const photo = posterUrl(person.profile_path, 'w185');
  const content = (
    <>
      <View style={styles.photo}>
        {photo ? (
          <FrameImage source={photo} />
        ) : (
          <Ionicons name="person-outline" size={26} color="#FFFFFF" />
        )}
      </View>
      <Text style={styles.name} numberOfLines={1}>
        {person.name}
      </Text>
      {person.character && (
        <Text style={styles.character} numberOfLines={1}>
          {person.character}
        </Text>
      )}
    </>
  );
  if (!onPress) return <View style={styles.card}>{content}</View>;
  return (
    <PressableScale accessibilityRole="button" onPress={onPress} style={styles.card}>
      {content}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    // The names may be a little wider than the photo, which stays in line with the heading.
    card: { width: 82, marginHorizontal: -3, alignItems: 'center' },
    photo: {
      width: 76,
      height: 76,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: 38,
      backgroundColor: '#5B4B8A',
    },
    name: { marginTop: 7, fontSize: 12, fontWeight: '700', color: colors.ink },
    character: { marginTop: 1, fontSize: 11, color: colors.gray },
  });
