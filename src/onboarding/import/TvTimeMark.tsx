import { View } from 'react-native';

import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';

export function TvTimeMark({ size }: { size: number }) {
  return (
    <View aria-hidden>
      <IconTile size={size}>
        <Text size={size / 2} weight="900" color="primary" latin>
          T
        </Text>
      </IconTile>
    </View>
  );
}
