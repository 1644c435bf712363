import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { layout } from '@/together/layout';
import type { GroupItem } from '@/together/service/groupRecords';
import { isActiveMember } from '@/together/service/groupRules';
import { POLL_QUESTION_MAX } from '@/together/service/pollRules';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { TextField } from '@/ui/controls/TextField';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { Poster } from '@/ui/pictures/Poster';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { AddOptionSheet } from './AddOptionSheet';
import { PollBadge } from './PollBadge';
import { PollSettingsCard } from './PollSettingsCard';
import { PollUnavailable } from './PollUnavailable';
import { usePollForm } from './usePollForm';

declare global {
  interface RouteParams {
    CreatePoll: { groupId: string };
  }
}

export function CreatePollScreen() {
  const { t } = useTranslation();
  const form = usePollForm(useRouteParams('CreatePoll').groupId);
  const [isSearching, setSearching] = useState(false);
  const { load, picked } = form;
  const title = t('together.group.poll.create.title');
  const addOption = t('together.group.poll.create.addOptionBtn');

  if (!load.data || !isActiveMember(load.data.membership)) {
    const notice = t('together.group.poll.create.onlyMembersCanCreate');
    return <PollUnavailable title={title} load={load} notice={notice} />;
  }
  return (
    <Screen>
      <ScreenHeader title={title}>
        <PollBadge icon="trophy" label={t('together.group.poll.create.creatorBadge')} />
      </ScreenHeader>
      <ScrollPage contentContainerStyle={[layout.sections, styles.page]}>
        <TextField
          label={t('together.group.poll.create.pollQuestion')}
          placeholder={t('together.group.poll.create.questionPlaceholder')}
          value={form.question}
          onChangeText={form.setQuestion}
          editable={!form.isBusy}
          maxLength={POLL_QUESTION_MAX}
          trailing={
            <Text variant="caption" color="gray" latin>
              {`${form.question.length} / ${POLL_QUESTION_MAX}`}
            </Text>
          }
        />

        <View>
          <SectionHeader title={t('together.group.poll.create.pollOptions')}>
            <Text variant="caption" color={picked.length ? 'primary' : 'gray'}>
              {t('together.group.poll.create.selectedCount', { count: picked.length })}
            </Text>
          </SectionHeader>
          <View style={layout.stack}>
            {picked.length ? (
              <Card divided>
                {picked.map((item) => (
                  <PickedRow key={item.id} item={item} onRemove={() => form.unpick(item)} />
                ))}
              </Card>
            ) : (
              <Text color="gray">{t('together.group.poll.create.addAtLeastTwo')}</Text>
            )}
            <Button
              variant="outline"
              color="primary"
              label={`+ ${addOption}`}
              accessibilityLabel={addOption}
              onPress={() => setSearching(true)}
              style={styles.dashed}
            />
          </View>
        </View>

        <PollSettingsCard settings={form.settings} onChange={form.setSettings} />

        <View style={layout.stack}>
          <View style={layout.tightRow}>
            <Icon name="information-circle-outline" size={16} color="gray" />
            <Text variant="caption" color="gray" style={layout.fill}>
              {t('together.group.poll.create.settingsLocked')}
            </Text>
          </View>
          {!!form.error && (
            <Text role="alert" color="primary">
              {form.error}
            </Text>
          )}
          <Button
            size="large"
            icon="stats-chart"
            label={t('together.group.poll.create.startPoll')}
            busy={form.isBusy}
            disabled={!form.isValid}
            onPress={form.startPoll}
          />
        </View>
      </ScrollPage>

      <AddOptionSheet
        visible={isSearching}
        title={t('together.group.poll.create.addOption')}
        group={load.data.group}
        limit={24}
        isBusy={form.isBusy}
        groupPicks={{ items: form.availablePicks, onPick: form.pick }}
        onAdd={form.pickResult}
        onClose={() => setSearching(false)}
      />
    </Screen>
  );
}

function PickedRow({ item, onRemove }: { item: GroupItem; onRemove: () => void }) {
  const { t } = useTranslation();
  const title = item.title || t('together.group.shared.untitled');
  return (
    <View style={[layout.row, styles.picked]}>
      <Poster uri={posterUrl(item.poster_path, 'w92')} width={40} height={40} radius={20} />
      <Text size={15} weight="700" numberOfLines={1} style={layout.fill}>
        {title}
      </Text>
      <IconButton
        icon="close"
        color="gray"
        label={t('together.group.poll.create.removeOptionAria', { title })}
        onPress={onRemove}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { paddingTop: spacing.sm },
  dashed: { borderStyle: 'dashed' },
  picked: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm },
});
