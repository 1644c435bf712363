import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import { AvatarStack } from '@/together/AvatarStack';
import { getSurfaces, layout } from '@/together/layout';
import type { MemberProfile } from '@/together/service/groupRecords';
import type { PollOption } from '@/together/service/pollRules';
import { localizedVoteCountLabel } from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { CheckMark } from '@/ui/controls/Checkbox';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useLineLimit } from '@/ui/largeText';
import { Poster } from '@/ui/pictures/Poster';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

export const VOTE_FOOTER_HEIGHT = 64;
const SHOWN_VOTERS = 3;

type Props = {
  option: PollOption;
  rank: number;
  isMine: boolean;
  disabled: boolean;
  onPress: () => void;
};

export function PollOptionRow({ option, rank, isMine, disabled, onPress }: Props) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const styles = useStyles(getStyles);
  const title = option.item?.title || t('together.group.shared.title');
  const votes = localizedVoteCountLabel(t, option.vote_count);
  const percent = `${option.percent}%`;
  return (
    <PressableScale
      accessibilityRole="radio"
      accessibilityLabel={`${title}, ${votes}, ${percent}`}
      accessibilityState={{ checked: isMine, disabled }}
      disabled={disabled}
      haptic
      hitSlop={0}
      scaleTo={0.98}
      onPress={onPress}
      style={[surfaces.tile, layout.row, isMine && surfaces.accent]}
    >
      <Text weight="800" align="center" color={isMine ? 'primary' : 'gray'} style={styles.rank}>
        {rank}
      </Text>
      <Poster uri={posterUrl(option.item?.poster_path, 'w185')} width={44} radius={6} />
      <View style={[layout.fill, layout.tightStack]}>
        <View style={layout.tightRow}>
          <Text size={15} weight="700" numberOfLines={useLineLimit()} style={layout.fill}>
            {title}
          </Text>
          <VoterAvatars voters={option.voters} />
        </View>
        <ProgressBar
          progress={option.percent / 100}
          height={5}
          style={!isMine && styles.otherBar}
        />
        <View style={layout.tightRow}>
          <Text variant="caption" color="gray" style={layout.fill}>
            {votes}
          </Text>
          <Text variant="caption" weight="800" latin>
            {percent}
          </Text>
        </View>
      </View>
      <CheckMark round size={24} checked={isMine} />
    </PressableScale>
  );
}

type FooterProps = {
  option: PollOption;
  bottom: number;
  disabled: boolean;
  /** Null once the poll has ended. */
  onChange: (() => void) | null;
};

/** The viewer's own vote, pinned above the tab bar. */
export function VoteFooter({ option, bottom, disabled, onChange }: FooterProps) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const styles = useStyles(getStyles);
  return (
    <View style={[surfaces.tile, layout.row, styles.footer, { bottom }]}>
      <VoterAvatars voters={option.voters} />
      <View accessible style={layout.texts}>
        <Text variant="caption" color="gray">
          {t('together.group.poll.detail.youVotedFor')}
        </Text>
        <Text weight="800" numberOfLines={1}>
          {option.item?.title || t('together.group.poll.detail.selected')}
        </Text>
      </View>
      {onChange && (
        <Button
          pill
          size="small"
          variant="outline"
          color="primary"
          icon="refresh"
          label={t('together.group.poll.detail.changeVote')}
          disabled={disabled}
          onPress={onChange}
        />
      )}
    </View>
  );
}

function VoterAvatars({ voters }: { voters: MemberProfile[] }) {
  const shown = voters.slice(0, SHOWN_VOTERS);
  if (!shown.length) return null;
  return (
    <View style={layout.tightRow}>
      <AvatarStack
        size={16}
        uris={shown.map((voter) => voter.avatar_url)}
        names={shown.map((voter) => voter.display_name || voter.username || '?')}
      />
      {voters.length > SHOWN_VOTERS && (
        <Text variant="caption" color="gray" latin>
          {`+${voters.length - SHOWN_VOTERS}`}
        </Text>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    rank: { minWidth: 14 },
    otherBar: { opacity: 0.85 },
    footer: {
      position: 'absolute',
      start: spacing.lg,
      end: spacing.lg,
      minHeight: VOTE_FOOTER_HEIGHT,
      backgroundColor: colors.cardAlt,
    },
  });
