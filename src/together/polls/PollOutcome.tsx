import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { View } from 'react-native';

import { useAction } from '@/core/writing/useAction';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { getSurfaces, layout } from '@/together/layout';
import type { PollDetail, PollOption } from '@/together/service/pollRules';
import { localizedDuplicateGroupItemMessage } from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { useStyles } from '@/ui/theme/useStyles';

import type { PollState } from './usePoll';

type Props = { poll: PollDetail; state: PollState };

const scoreOf = (t: Translate, { item, vote_count }: PollOption) => ({
  title: item?.title || t('together.group.poll.detail.option'),
  count: vote_count,
});

/** How an ended poll came out, and what can be done about it. */
export function PollOutcome(props: Props) {
  const { tie, winner } = props.poll.result;
  if (tie) return <TieBox {...props} />;
  if (!winner) return <NoWinnerBox {...props} />;
  // The box starts afresh whenever the winner moves.
  return <WinnerBox key={winner.item?.status} winner={winner} state={props.state} />;
}

function TieBox({ poll, state }: Props) {
  const { t } = useTranslation();
  const chooseWinner = t('together.group.poll.detail.chooseWinner');
  return (
    <Card style={layout.stack}>
      <Text variant="section" heading={2}>
        {t('together.group.poll.detail.itsATie')}
      </Text>
      {poll.result.leaders.map((leader) => (
        <View key={leader.id} style={layout.tightStack}>
          <Text weight="700">{t('together.group.poll.detail.tieOption', scoreOf(t, leader))}</Text>
          {state.mayManage && (
            <Button
              size="small"
              variant="secondary"
              label={chooseWinner}
              accessibilityLabel={`${chooseWinner}: ${scoreOf(t, leader).title}`}
              disabled={state.isBusy}
              onPress={() => void state.chooseWinner(leader)}
            />
          )}
        </View>
      ))}
      {state.mayCreate && (
        <Button
          label={t('together.group.poll.detail.startTiebreaker')}
          disabled={state.isBusy}
          onPress={state.startTiebreaker}
        />
      )}
    </Card>
  );
}

function NoWinnerBox({ poll, state }: Props) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <Card style={layout.stack}>
      <Text variant="section" heading={2}>
        {t('together.group.poll.detail.noWinner')}
      </Text>
      <Text color="gray">{t('together.group.poll.detail.noVotesCast')}</Text>
      {state.mayManage && (
        <Button
          label={t('together.group.poll.detail.extendPoll')}
          disabled={state.isBusy}
          onPress={state.extend}
        />
      )}
      {state.mayManage && state.mayCreate && (
        <Button
          variant="secondary"
          label={t('together.group.poll.detail.createNewPoll')}
          disabled={state.isBusy}
          onPress={() => navigation.navigate('CreatePoll', { groupId: poll.group_id })}
        />
      )}
    </Card>
  );
}

function WinnerBox({ state, winner }: { state: PollState; winner: PollOption }) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const { item } = winner;
  const [isAdded, setAdded] = useState(item?.status === 'candidate');
  // The group may have gone on to watch it while this page was open.
  const isWatching = item?.status === 'currently_watching';
  const isWatched = item?.status === 'completed' && !isAdded;
  const add = useAction(state.queueWinner, {
    tag: '[together] queueing the winner failed:',
    optimistic() {
      setAdded(true);
      return () => setAdded(false);
    },
  });

  return (
    <Card style={[layout.tightStack, surfaces.accent]}>
      <Text variant="section" heading={2}>
        {t('together.group.poll.detail.pollEnded')}
      </Text>
      <Text weight="700">{t('together.group.poll.detail.winnerWon', scoreOf(t, winner))}</Text>
      <Text color="gray">
        {isWatching || isWatched
          ? localizedDuplicateGroupItemMessage(t, item.status)
          : t(`together.group.poll.detail.${isAdded ? 'winnerInUpNext' : 'winnerQueuedUpNext'}`)}
      </Text>
      {state.mayManage && item && !isWatching && (
        <Button
          variant={isAdded ? 'secondary' : 'primary'}
          color={isAdded ? 'primary' : undefined}
          label={t(`together.group.poll.detail.${isAdded ? 'added' : 'addToUpNext'}`)}
          disabled={isAdded}
          onPress={() => void add.run(item)}
        />
      )}
      {add.error !== null && (
        <Text role="alert" variant="caption" color="danger">
          {add.error || t('together.group.errors.couldNotAdd')}
        </Text>
      )}
    </Card>
  );
}
