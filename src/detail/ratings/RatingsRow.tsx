import { Fragment, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import type { CommunityScore } from '@/catalog/communityScore';
import type { MediaType } from '@/catalog/tmdbRecords';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import { CommunityScoreCell } from './CommunityScoreCell';
import { getRatingCellStyles } from './ratingCellStyles';
import { type OutsideRatings, ratingEntries, type RatingEntry } from './ratingEntries';
import { RatingLogo } from './RatingLogo';
import { VondrelScoreSheet } from './VondrelScoreSheet';

type Props = OutsideRatings & {
  /** The members' average score. */
  vondrel?: number | null;
  vondrelVotes?: number;
  tmdbId: number;
  mediaType: MediaType;
  title?: string | null;
  posterPath?: string | null;
  /** Receives the new score after the member's own was saved; the row shows it once it comes back. */
  onScoreChange: (score: CommunityScore) => void;
  /** Makes the IMDb cell a button. */
  onImdbPress?: (() => void) | null;
  style?: StyleProp<ViewStyle>;
};

/** A title's outside ratings side by side, and at the end the members' own. */
export function RatingsRow(props: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [isScoring, setScoring] = useState(false);
  const entries = ratingEntries(t, props);
  const hasOverflow = entries.length > 3;

  return (
    <View style={[styles.card, props.style]}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        bounces={hasOverflow}
        overScrollMode={hasOverflow ? 'auto' : 'never'}
        contentContainerStyle={styles.track}
      >
        {entries.map((entry) => (
          <Fragment key={entry.key}>
            <SourceCell
              entry={entry}
              onPress={entry.key === 'imdb' ? props.onImdbPress : undefined}
            />
            <View style={styles.divider} />
          </Fragment>
        ))}
        <CommunityScoreCell
          score={props.vondrel}
          votes={props.vondrelVotes ?? 0}
          onPress={() => setScoring(true)}
        />
      </ScrollView>
      <VondrelScoreSheet
        visible={isScoring}
        onClose={() => setScoring(false)}
        tmdbId={props.tmdbId}
        mediaType={props.mediaType}
        title={props.title}
        posterPath={props.posterPath}
        onScoreChange={props.onScoreChange}
      />
    </View>
  );
}

function SourceCell({ entry, onPress }: { entry: RatingEntry; onPress?: (() => void) | null }) {
  const styles = useStyles(getRatingCellStyles);
  const { writingDirection } = useI18nLayout();
  const content = (
    <>
      <View style={styles.figure}>
        <RatingLogo entry={entry} />
        {!entry.valueInBadge && <Text style={styles.value}>{entry.value}</Text>}
      </View>
      <Text style={[styles.label, { writingDirection }]} numberOfLines={1}>
        {entry.label}
      </Text>
    </>
  );
  if (!onPress) return <View style={styles.cell}>{content}</View>;
  return (
    <PressableScale
      scaleTo={SCALE.pressIcon}
      accessibilityRole="button"
      accessibilityLabel={`IMDb ${entry.value}. Open episode ratings`}
      onPress={onPress}
      style={styles.cell}
    >
      {content}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.lg,
      backgroundColor: colors.card,
    },
    track: {
      minWidth: '100%',
      alignItems: 'center',
      justifyContent: 'space-evenly',
      paddingHorizontal: spacing.xs,
      paddingVertical: spacing.md,
    },
    divider: {
      width: StyleSheet.hairlineWidth,
      height: 30,
      flexShrink: 0,
      backgroundColor: colors.border,
    },
  });
