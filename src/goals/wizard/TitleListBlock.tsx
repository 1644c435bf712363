import { StyleSheet, View } from 'react-native';

import type { MediaType } from '@/core/backend/database';
import { localizedMediaNoun, localizedMediaNounPlural } from '@/goals/goalTexts';
import { GoalTitleRow } from '@/goals/GoalTitleRow';
import { DEFAULT_EPISODE_TARGET } from '@/goals/goalTitles';
import type { GoalShowEntry } from '@/goals/goalTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { CounterRow } from './Counter';
import { PICKER_TABS, type PickerTab } from './GoalShowPickerModal';

type Props = {
  title: string;
  items: GoalShowEntry[];
  mediaType: MediaType;
  emptyTitle?: string;
  emptySub?: string;
  onOpenPicker: (tab: PickerTab) => void;
  onRemove: (item: GoalShowEntry) => void;
  /** Gives each show a counter for its episode target. */
  onBumpEpisodeTarget?: (item: GoalShowEntry, step: number) => void;
};

export function TitleListBlock(props: Props) {
  const { title, items, mediaType, emptyTitle, emptySub, onBumpEpisodeTarget } = props;
  const { t } = useTranslation();
  return (
    <View style={styles.block}>
      <SectionHeader title={title} style={styles.header}>
        <Text variant="caption" color="gray">
          {t('goals.common.selectedCount', { count: items.length })}
        </Text>
      </SectionHeader>
      <View style={styles.buttons}>
        {PICKER_TABS.map(({ key, icon }) => (
          <Button
            key={key}
            variant="secondary"
            pill
            haptic
            icon={<Icon name={icon} size={16} color="primary" />}
            label={t(`goals.common.${key}`)}
            accessibilityHint={title}
            onPress={() => props.onOpenPicker(key)}
            style={styles.button}
          />
        ))}
      </View>
      {!items.length && (
        <Card>
          <EmptyState
            icon={mediaType === 'tv' ? 'tv-outline' : 'film-outline'}
            iconSize={32}
            iconColor="primary"
            title={
              emptyTitle ??
              t('goals.configure.noNounSelected', { noun: localizedMediaNoun(t, mediaType) })
            }
            message={
              emptySub ??
              t('goals.configure.pickNounHint', { noun: localizedMediaNounPlural(t, mediaType) })
            }
            style={styles.empty}
          />
        </Card>
      )}
      {items.map((item) => (
        <Card key={item.tmdb_id} divided>
          <GoalTitleRow title={item}>
            <IconButton
              icon="close"
              label={t('goals.common.removeTitle', { title: item.title })}
              size={32}
              iconSize={18}
              color="gray"
              background="cardAlt"
              onPress={() => props.onRemove(item)}
            />
          </GoalTitleRow>
          {onBumpEpisodeTarget && (
            <CounterRow
              label={t('goals.configure.showEpisodeTarget')}
              name={item.title}
              value={item.episodeTarget ?? DEFAULT_EPISODE_TARGET}
              onStep={(step) => onBumpEpisodeTarget(item, step)}
            />
          )}
        </Card>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.md },
  header: { marginBottom: 0 },
  buttons: { flexDirection: 'row', gap: spacing.sm },
  button: { flex: 1, minHeight: 44 },
  empty: { gap: spacing.sm, paddingTop: 0, paddingHorizontal: 0 },
});
