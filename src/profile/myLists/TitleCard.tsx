import type { ComponentProps, ReactNode } from 'react';

import { posterUrl } from '@/catalog/images';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Poster } from '@/ui/pictures/Poster';
import { Text } from '@/ui/Text';

import { MyListCard } from './MyListPage';

type Props = Omit<ComponentProps<typeof MyListCard>, 'picture' | 'children'> & {
  posterPath: string | null;
  /** Stands in for a missing poster. */
  icon: IconName;
  subLine: string;
  children?: ReactNode;
};

/** A row about a film or series. */
export function TitleCard({ posterPath, icon, subLine, children, ...card }: Props) {
  const picture = (
    <Poster
      uri={posterUrl(posterPath, 'w185')}
      width={48}
      height={72}
      radius={8}
      fallback={<Icon name={icon} size={18} color="gray" />}
    />
  );
  return (
    <MyListCard {...card} picture={picture}>
      <Text variant="caption" color="gray">
        {/* A number stays on one line with its noun, and a time with "PM". */}
        {subLine.replace(/(\d) /g, '$1\u00a0')}
      </Text>
      {children}
    </MyListCard>
  );
}
