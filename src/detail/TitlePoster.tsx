import type { ComponentProps } from 'react';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Poster } from '@/ui/pictures/Poster';
import { radius } from '@/ui/theme/theme';

type Props = ComponentProps<typeof Poster> & { icon?: IconName; iconSize?: number };

const VIOLET = '#5B4B8A';

/** A picture on a title page, with a white glyph on violet as its fallback. */
export function TitlePoster({ icon = 'film-outline', iconSize = 22, style, ...poster }: Props) {
  return (
    <Poster
      radius={radius.md}
      fallback={<Icon name={icon} size={iconSize} color="#FFFFFF" />}
      style={[{ backgroundColor: VIOLET }, style]}
      {...poster}
    />
  );
}
