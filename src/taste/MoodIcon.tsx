import { type StyleProp, View, type ViewStyle } from 'react-native';

import { Icon } from '@/ui/Icon';

import { moodById } from './vocabulary';

type Props = { mood?: string | null; size?: number; color?: string; style?: StyleProp<ViewStyle> };

export function MoodIcon({ mood, size = 22, color = 'primary', style }: Props) {
  return (
    <View style={style}>
      <Icon name={moodById(mood)?.icon ?? 'happy-outline'} size={size} color={color} />
    </View>
  );
}
