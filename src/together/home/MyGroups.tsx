import { useNavigation } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { View, StyleSheet } from 'react-native';

import { posterUrl, gridPosterSize } from '@/catalog/images';
import { translateToEnglish } from '@/i18n/i18n';
import { useTranslation } from '@/i18n/useTranslation';
import { AvatarStack } from '@/together/AvatarStack';
import { getSurfaces, layout } from '@/together/layout';
import type { TogetherHomeCache } from '@/together/service/caches';
import { localizedMemberCount } from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { OptionRow } from '@/ui/controls/OptionRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { useTextWidth } from '@/ui/largeText';
import { Card } from '@/ui/list/Card';
import { RailList } from '@/ui/list/Rail';
import { IconTile } from '@/ui/pictures/IconTile';
import { Poster } from '@/ui/pictures/Poster';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { radius, spacing } from '@/ui/theme/theme';
import { AlwaysDark } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { JoinCodeSheet } from './JoinCodeSheet';
import { TogetherHeroArt } from './TogetherHeroArt';

type Group = TogetherHomeCache['myGroups'][number];

/** Darkest at the bottom, where a poster's own lettering would run through the card's texts. */
const VEIL = ['rgba(0,0,0,0.25)', 'rgba(0,0,0,0.8)', 'rgba(0,0,0,0.94)'] as const;

const isActive = (group: Group) => group.status === 'active' && !group.is_archived;

/** The viewer's own groups, and the ways to get more. */
export function MyGroups({ groups }: { groups: Group[] }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const surfaces = useStyles(getSurfaces);
  const [isCodeSheetOpen, setCodeSheetOpen] = useState(false);
  const active = groups.filter(isActive);
  const others = groups.filter((group) => !isActive(group));
  const open = (groupId: string) => navigation.navigate('GroupDetail', { groupId });
  const onJoinCode = (code: string) => navigation.navigate('JoinInvite', { code });
  const create = {
    label: t('together.actions.createGroup'),
    onPress: () => navigation.navigate('CreateGroup'),
  };

  return (
    <View style={layout.sections}>
      <Card style={layout.row}>
        <View style={[layout.fill, layout.tightStack]}>
          <Text variant="title">
            {t('together.hero.headline')}
            {'\n'}
            <Text color="primary">{t('together.hero.headlineAccent')}</Text>
          </Text>
          <Text size={12.5} color="gray">
            {t('together.hero.body')}
          </Text>
        </View>
        <TogetherHeroArt />
      </Card>

      <View>
        <SectionHeader
          icon="people"
          title={t('together.sections.yourGroups')}
          action={{ ...create, label: `+ ${create.label}` }}
        />
        <View style={layout.stack}>
          {active.length ? (
            <>
              <Text variant="caption" color="gray">
                {t('together.sections.activeGroups')}
              </Text>
              <RailList
                // Starts again when another group comes first, such as a new one.
                key={active[0]?.id}
                data={active}
                keyExtractor={(group) => group.id}
                renderItem={({ item }) => (
                  <ActiveGroupCard group={item} onPress={() => open(item.id)} />
                )}
                style={layout.bleed}
              />
              <Button icon="person-add-outline" {...create} />
            </>
          ) : (
            <Card>
              <EmptyState
                icon="people-outline"
                title={t('together.empty.noGroups')}
                message={t('together.empty.noGroupsDesc')}
                style={styles.empty}
              />
              <Button icon="person-add-outline" {...create} />
            </Card>
          )}
          <PressableScale
            accessibilityRole="button"
            onPress={() => setCodeSheetOpen(true)}
            style={[surfaces.tile, layout.row]}
          >
            <IconTile icon="ticket-outline" size={36} />
            <View style={layout.texts}>
              <Text weight="800">{t('together.invite.haveInvite')}</Text>
              <Text variant="caption" color="gray">
                {t('together.invite.hint')}
              </Text>
            </View>
            <Text size={12.5} weight="800" color="primary">
              {t('together.actions.joinWithCode')}
            </Text>
          </PressableScale>
        </View>
      </View>

      {others.length > 0 && (
        <View>
          <SectionHeader title="Other Groups" />
          <Card divided>
            {others.map((group) => (
              <OptionRow
                key={group.id}
                chevron
                label={group.name}
                caption={`${group.status} · ${localizedMemberCount(translateToEnglish, group)}`}
                onPress={() => open(group.id)}
                style={styles.other}
              />
            ))}
          </Card>
        </View>
      )}

      <JoinCodeSheet
        visible={isCodeSheetOpen}
        onClose={() => setCodeSheetOpen(false)}
        onJoin={onJoinCode}
      />
    </View>
  );
}

function ActiveGroupCard({ group, onPress }: { group: Group; onPress: () => void }) {
  const { t } = useTranslation();
  const { currentlyWatching: item, watchProgress: progress, memberAvatars = [] } = group;
  const width = useTextWidth(172);
  return (
    <AlwaysDark>
      <PressableScale accessibilityRole="button" onPress={onPress}>
        <Poster
          uri={posterUrl(item?.poster_path, gridPosterSize)}
          width={width}
          height={(width * 200) / 172}
          radius={radius.lg}
          fallback={null}
        >
          <LinearGradient colors={VEIL} locations={[0, 0.6, 1]} style={styles.veil}>
            <Text size={15} weight="800" numberOfLines={1}>
              {group.name}
            </Text>
            <View style={layout.tightRow}>
              <Text variant="caption" style={layout.fill}>
                {localizedMemberCount(t, group)}
              </Text>
              <AvatarStack uris={memberAvatars.slice(0, 3).map((person) => person.avatar_url)} />
            </View>
            {item && (
              <Text size={12.5} weight="700" numberOfLines={1}>
                {item.title}
              </Text>
            )}
            {/* Unknown for a group that was just joined. */}
            {item === null && (
              <Text variant="caption">{t('together.groupCard.noActiveWatch')}</Text>
            )}
            {item && progress && (
              <>
                <Text variant="caption" latin>
                  {`${progress.watchedCount}/${progress.memberCount} watched · ${progress.percent}%`}
                </Text>
                <ProgressBar progress={progress.percent / 100} height={4} trackColor="#FFFFFF33" />
              </>
            )}
          </LinearGradient>
        </Poster>
      </PressableScale>
    </AlwaysDark>
  );
}

const styles = StyleSheet.create({
  empty: { paddingTop: spacing.sm, paddingBottom: spacing.lg },
  other: { minHeight: 60 },
  veil: {
    ...StyleSheet.absoluteFill,
    justifyContent: 'flex-end',
    gap: 5,
    padding: spacing.md,
  },
});
