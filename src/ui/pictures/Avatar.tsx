import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { Icon } from '@/ui/Icon';
import { Text } from '@/ui/Text';
import type { Color } from '@/ui/theme/theme';

import { Poster } from './Poster';

type Props = {
  uri: string | null | undefined;
  /** Its first letter stands in for a missing picture; without a name, a person glyph does. */
  name?: string | null;
  size?: number;
  /** Of the letter or glyph. */
  color?: Color;
  fallback?: ReactNode;
  /** For screen readers, where no text nearby names the person. */
  label?: string;
  style?: StyleProp<ViewStyle>;
};

/** A person's round picture. */
export function Avatar({ name, size = 40, color = 'gray', fallback, ...poster }: Props) {
  const [initial] = [...(name?.trim() ?? '')];
  const placeholder = initial ? (
    <Text aria-hidden size={Math.round(size * 0.38)} weight="800" color={color}>
      {initial.toUpperCase()}
    </Text>
  ) : (
    <Icon name="person" size={Math.round(size * 0.45)} color={color} />
  );
  return (
    <Poster
      {...poster}
      width={size}
      height={size}
      radius={size / 2}
      fallback={fallback ?? placeholder}
    />
  );
}
