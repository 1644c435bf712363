import { Fragment, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { formatVondrelScore } from '@/catalog/communityScore';
import type { MediaType } from '@/core/backend/database';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { touchSlop } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Card } from '@/ui/list/Card';
import { Rail } from '@/ui/list/Rail';
import { SCALE } from '@/ui/motion/motion';
import { FrameImage } from '@/ui/pictures/FrameImage';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { type OutsideRatings, ratingEntries, type RatingEntry, votesLabel } from './ratingEntries';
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
  /** Makes the IMDb cell a button. */
  onImdbPress?: (() => void) | null;
  style?: StyleProp<ViewStyle>;
};

// A large figure makes its cell wider.
const CELL_WIDTH = 76;

/** A title's outside ratings side by side, and at the end the members' own. */
export function RatingsRow(props: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [isScoring, setScoring] = useState(false);
  const entries = ratingEntries(t, props);
  const hasOverflow = entries.length > 3;

  return (
    <Card style={[styles.card, props.style]}>
      <Rail
        gap={0}
        inset={spacing.xs}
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
      </Rail>
      <VondrelScoreSheet
        visible={isScoring}
        onClose={() => setScoring(false)}
        tmdbId={props.tmdbId}
        mediaType={props.mediaType}
        title={props.title}
        posterPath={props.posterPath}
      />
    </Card>
  );
}

function CellLabel({ text }: { text: string }) {
  const styles = useStyles(getStyles);
  const { writingDirection } = useI18nLayout();
  return (
    <Text
      size={10}
      weight="400"
      color="gray"
      style={[styles.label, { writingDirection }]}
      numberOfLines={1}
    >
      {text}
    </Text>
  );
}

function SourceCell({ entry, onPress }: { entry: RatingEntry; onPress?: (() => void) | null }) {
  const styles = useStyles(getStyles);
  const content = (
    <>
      <View style={styles.figure}>
        <RatingLogo entry={entry} />
        {!entry.valueInBadge && (
          <Text size={15} weight="900">
            {entry.value}
          </Text>
        )}
      </View>
      <CellLabel text={entry.label} />
    </>
  );
  if (!onPress) {
    return (
      <View accessible style={styles.cell}>
        {content}
      </View>
    );
  }
  return (
    <PressableScale scaleTo={SCALE.pressIcon} accessibilityRole="button" onPress={onPress}>
      <View
        role="img"
        aria-label={`IMDb ${entry.value}. Open episode ratings`}
        // Android drops a view that draws nothing, together with its label.
        collapsable={false}
        style={styles.cell}
      >
        {content}
      </View>
    </PressableScale>
  );
}

type CommunityScoreCellProps = { score?: number | null; votes: number; onPress: () => void };

/** The members' score, or an empty ring that asks for the first one. */
function CommunityScoreCell({ score, votes, onPress }: CommunityScoreCellProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const text = formatVondrelScore(score);
  const name = t('showDetail.ratings.vondrel');

  return (
    <View style={styles.cell}>
      <PressableScale
        scaleTo={SCALE.pressIcon}
        accessibilityRole="button"
        accessibilityLabel={text ? `Vondrel Score ${text}` : 'Vondrel Score'}
        hitSlop={touchSlop(28, 28)}
        onPress={onPress}
        style={styles.figure}
      >
        {text ? (
          <>
            <FrameImage
              transition={0}
              source={require('../../../assets/ratings/vondrel-score-icon.png')}
              style={styles.icon}
            />
            <Text size={15} weight="900">
              {text}
            </Text>
          </>
        ) : (
          <View style={styles.ring}>
            <VondrelLogo size={11} />
          </View>
        )}
      </PressableScale>
      <CellLabel text={text ? votesLabel(t, votes, name) : name} />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { padding: 0 },
    track: {
      minWidth: '100%',
      alignItems: 'center',
      justifyContent: 'space-evenly',
      paddingVertical: spacing.md,
    },
    divider: {
      width: StyleSheet.hairlineWidth,
      height: 30,
      flexShrink: 0,
      backgroundColor: colors.border,
    },
    icon: { width: 22, height: 22, borderRadius: 6 },
    ring: {
      width: 28,
      height: 28,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderColor: colors.border,
      borderRadius: 14,
      opacity: 0.55,
    },
    cell: { minWidth: CELL_WIDTH, flexShrink: 0, alignItems: 'center', gap: 2 },
    figure: {
      height: 28,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 5,
    },
    label: { maxWidth: CELL_WIDTH, lineHeight: 13 },
  });
