import { View, StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { layout, getSurfaces } from '@/together/layout';
import { lastActivityOf, type ListedGroup } from '@/together/service/groupRecords';
import { mediaScopeLabel, isOfficialGroup, ownershipBadge } from '@/together/service/groupRules';
import { localizedMemberCount } from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = {
  /** A list that could not be read is undefined. */
  featured?: ListedGroup[];
  popular?: ListedGroup[];
  failure: { message: string; onRetry: () => void };
  joiningIds: (string | number)[];
  onOpen: (groupId: string) => void;
  onJoin: (group: ListedGroup) => void;
};

/** The official and the public groups. One group can appear in several sections. */
export function DiscoverGroups({ featured, popular, failure, joiningIds, onOpen, onJoin }: Props) {
  const { t } = useTranslation();
  const known = popular ?? [];
  const byActivity = [...known].sort((one, other) => lastActivityOf(other) - lastActivityOf(one));
  const sections = [
    {
      title: t('together.sections.featured'),
      groups: featured,
      empty: t('together.empty.noFeatured'),
    },
    {
      title: t('together.sections.popular'),
      groups: popular,
      empty: t('together.empty.noPopular'),
    },
    { title: t('together.sections.forYou'), groups: known.slice(0, 6) },
    { title: t('together.sections.newActive'), groups: byActivity.slice(0, 8) },
  ].filter(({ groups, empty }) => groups?.length || empty);

  return (
    <View style={layout.sections}>
      {sections.map(({ title, groups, empty }) => (
        <View key={title}>
          <SectionHeader title={title} />
          <View style={layout.tightStack}>
            {!groups && <ErrorState inline {...failure} style={styles.failure} />}
            {groups?.length === 0 && <Text color="gray">{empty}</Text>}
            {groups?.map((group) => (
              <DiscoverCard
                key={group.id}
                group={group}
                joining={joiningIds.includes(group.id)}
                onPress={() => onOpen(group.id)}
                onJoin={() => onJoin(group)}
              />
            ))}
          </View>
        </View>
      ))}
    </View>
  );
}

type CardProps = { group: ListedGroup; joining: boolean; onPress: () => void; onJoin: () => void };

function DiscoverCard({ group, joining, onPress, onJoin }: CardProps) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const scope = mediaScopeLabel(group.media_scope);
  const facts = [localizedMemberCount(t, group), scope, group.category !== scope && group.category];
  return (
    <View style={[surfaces.tile, layout.row, isOfficialGroup(group) && surfaces.accent]}>
      <PressableScale
        accessibilityRole="button"
        hitSlop={spacing.md}
        onPress={onPress}
        outerStyle={layout.fill}
        style={styles.texts}
      >
        <Text size={15} weight="800" numberOfLines={1}>
          {group.name}
        </Text>
        <Text variant="caption" color="primary">
          {ownershipBadge(group)}
        </Text>
        <Text variant="caption" color="gray">
          {facts.filter(Boolean).join(' · ')}
        </Text>
      </PressableScale>
      <Button
        pill
        size="small"
        label={t('together.actions.join')}
        accessibilityHint={group.name}
        busy={joining}
        onPress={onJoin}
        style={styles.join}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { paddingHorizontal: 0 },
  texts: { gap: 3 },
  join: { minWidth: 68 },
});
