import { View, StyleSheet } from 'react-native';

import { Avatar } from '@/ui/pictures/Avatar';
import { Text } from '@/ui/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  uris: (string | null | undefined)[];
  /** For the initials of people without a picture. */
  names?: string[];
  /** How many more people there are; shown in a last circle. */
  more?: number;
  size?: number;
};

/** Overlapping faces, the first on top. Screen readers skip them. */
export function AvatarStack({ uris, names, more = 0, size = 24 }: Props) {
  const { colors } = useTheme();
  if (!uris.length) return null;
  const circle = (index: number) => ({
    zIndex: uris.length - index,
    marginStart: index ? -size / 4 : 0,
    borderWidth: 1.5,
    borderColor: colors.bg,
  });
  return (
    <View aria-hidden style={styles.row}>
      {uris.map((uri, index) => (
        <Avatar key={index} uri={uri} name={names?.[index]} size={size} style={circle(index)} />
      ))}
      {more > 0 && (
        <Avatar
          uri={null}
          size={size}
          style={[circle(uris.length), styles.count]}
          fallback={<Text latin size={size * 0.34} weight="800">{`+${more}`}</Text>}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row' }, count: { marginStart: -3 } });
