import type { ComponentType, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Card } from '@/ui/list/Card';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { RELEASE_POSTER, UP_NEXT_POSTER, WIDE_PICTURE } from './rails/cardSizes';

type CardProps = {
  picture: typeof WIDE_PICTURE;
  /** The widths of the text lines. */
  lines: `${number}%`[];
  /** Lies over the picture. */
  children?: ReactNode;
};

function CardSkeleton({ picture, lines, children }: CardProps) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.lines}>
      <View style={styles.picture}>
        <Skeleton {...picture} borderRadius={radius.md} />
        {children}
      </View>
      {lines.map((width) => (
        <Skeleton key={width} width={width} height={11} borderRadius={4} />
      ))}
    </View>
  );
}

const TrackCardSkeleton = () => <CardSkeleton picture={WIDE_PICTURE} lines={['70%', '45%']} />;
export const ReleaseCardSkeleton = () => <CardSkeleton picture={RELEASE_POSTER} lines={['85%']} />;
export const TrailerCardSkeleton = () => <CardSkeleton picture={WIDE_PICTURE} lines={['70%']} />;

export function UpNextCardSkeleton() {
  const styles = useStyles(getStyles);
  return (
    <CardSkeleton picture={UP_NEXT_POSTER} lines={['85%']}>
      <Skeleton width={44} height={16} style={styles.corner} />
    </CardSkeleton>
  );
}

export function RailSkeleton({ card: Item, count }: { card: ComponentType; count: number }) {
  const styles = useStyles(getStyles);
  return <SkeletonStack horizontal count={count} renderItem={() => <Item />} style={styles.rail} />;
}

function SectionSkeleton({ titleWidth, children }: { titleWidth: number; children: ReactNode }) {
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.section}>
      <Skeleton width={titleWidth} height={14} borderRadius={4} style={styles.title} />
      {children}
    </Card>
  );
}

/** Stands in for Home's content during the first load. */
export function HomeLoadingSkeleton() {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.page}>
      <SectionSkeleton titleWidth={140}>
        <SkeletonStack
          horizontal
          count={4}
          gap={0}
          renderItem={(index) => (
            <View style={[styles.cell, index > 0 && styles.divided]}>
              <Skeleton width={20} height={20} borderRadius={10} />
              <Skeleton width={28} height={16} borderRadius={4} />
              <Skeleton width={42} height={9} borderRadius={4} />
            </View>
          )}
        />
      </SectionSkeleton>
      <SectionSkeleton titleWidth={150}>
        <RailSkeleton card={TrackCardSkeleton} count={3} />
      </SectionSkeleton>
      <SectionSkeleton titleWidth={80}>
        <RailSkeleton card={UpNextCardSkeleton} count={3} />
      </SectionSkeleton>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    page: { gap: spacing.md, paddingHorizontal: spacing.lg },
    section: { gap: spacing.md, paddingHorizontal: 0 },
    title: { marginHorizontal: spacing.lg },
    cell: { flex: 1, alignItems: 'center', gap: 6 },
    divided: { borderStartWidth: 1, borderColor: colors.border },
    rail: { paddingHorizontal: spacing.lg },
    lines: { gap: spacing.xs },
    picture: { marginBottom: spacing.xs },
    corner: {
      position: 'absolute',
      bottom: spacing.sm,
      start: spacing.sm,
      backgroundColor: 'rgba(255,255,255,0.22)',
    },
  });
