import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import { Avatar } from '@/ui/pictures/Avatar';
import { Spinner } from '@/ui/states/Spinner';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

/** The first character of the first name that is not blank. */
export function avatarLetter(...names: (string | null)[]): string {
  const [first = '•'] = names.map((name) => name?.trim()).find(Boolean) ?? '';
  return first.toUpperCase();
}

type PhotoProps = {
  uri: string | null | undefined;
  letter: string;
  size: number;
  /** Names the button around it. On the button itself it would contradict the visible letter. */
  label: string;
};

export function ProfilePhoto({ uri, letter, size, label }: PhotoProps) {
  return (
    // Android drops a view that draws nothing, together with its label.
    <View role="img" aria-label={label} collapsable={false}>
      <Avatar uri={uri} name={letter} size={size} color="ink" />
    </View>
  );
}

/** Marks a photo as changeable; it sits at the lower end of its parent. */
export function CameraBadge({ size, busy }: { size: number; busy: boolean }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.badge, { width: size, height: size, borderRadius: size / 2 }]}>
      {busy ? (
        <Spinner size={size / 2} color="onPrimary" />
      ) : (
        <Icon name="camera" size={Math.round(size * 0.44)} color="onPrimary" />
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    badge: {
      position: 'absolute',
      end: -2,
      bottom: -2,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 3,
      borderColor: colors.bg,
      backgroundColor: colors.primary,
    },
  });
