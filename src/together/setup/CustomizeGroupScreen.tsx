import { StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { View, StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useLoad } from '@/core/loading/useLoad';
import { useReplaceScreen, useRouteParams } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { AddTitleSheet } from '@/together/AddTitleSheet';
import { resolveGroupAvatar } from '@/together/groupAvatar';
import { getSurfaces, layout } from '@/together/layout';
import { type GroupRecord, type GroupItem, GROUP_AVATARS } from '@/together/service/groupRecords';
import { getGroup, updateGroup } from '@/together/service/groups';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SwitchRow } from '@/ui/controls/SwitchRow';
import { TextField } from '@/ui/controls/TextField';
import { Icon } from '@/ui/Icon';
import { Rail } from '@/ui/list/Rail';
import { Avatar } from '@/ui/pictures/Avatar';
import { Poster } from '@/ui/pictures/Poster';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, radius } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { settingsFormOf, type SettingsForm, settingsColumnsOf } from './groupSettings';
import { SettingTiles } from './SettingTiles';
import { SetupPage, SetupSection } from './SetupPage';

declare global {
  interface RouteParams {
    CustomizeGroup: { groupId: string; group?: GroupRecord };
  }
}

const DESCRIPTION_LENGTH = 200;

/** Step 2 of a new group, and later its settings. */
export function CustomizeGroupScreen() {
  const { t } = useTranslation();
  const { groupId, group: given } = useRouteParams('CustomizeGroup');
  const load = useLoad(() => getGroup(groupId), {
    tag: '[together] group load failed:',
    key: groupId,
    enabled: !given,
  });
  const group = given ?? load.data;
  return (
    <SetupPage step={2}>
      {group ? (
        <GroupSettingsForm key={group.id} group={group} />
      ) : load.isLoading ? (
        <Spinner />
      ) : (
        // A form of defaults would save them over the group's real settings.
        <ErrorState
          message={load.error ?? t('together.group.errors.notFound')}
          onRetry={load.reload}
        />
      )}
    </SetupPage>
  );
}

function GroupSettingsForm({ group }: { group: GroupRecord }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { key } = useRoute();
  const replaceScreen = useReplaceScreen();
  const surfaces = useStyles(getSurfaces);
  const [form, setForm] = useState(() => settingsFormOf(group));
  const [addedTitles, setAddedTitles] = useState<GroupItem[]>([]);
  const [isSearchOpen, setSearchOpen] = useState(false);
  const change = (changes: Partial<SettingsForm>) => setForm((shown) => ({ ...shown, ...changes }));
  function openGroup() {
    const stack = navigation.getState();
    const place = stack?.routes.findIndex((route) => route.key === key) ?? 0;
    // Settings are opened from the group's page; a new group has none yet.
    if (stack?.routes[place - 1]?.name === 'GroupDetail') {
      navigation.dispatch({ ...StackActions.pop(), target: stack.key });
    } else {
      replaceScreen('GroupDetail', { groupId: group.id });
    }
  }
  async function save() {
    const stored = (await getGroup(group.id)) ?? group;
    return updateGroup(group.id, settingsColumnsOf(form, group, stored));
  }
  const saveAndFinish = useAction(save, {
    tag: '[together] saving the settings failed:',
    onSuccess: openGroup,
    onError: (message) => showDialog(t('together.group.alerts.save'), message),
  });

  return (
    <>
      <SetupSection title={t('together.group.customize.groupImage')}>
        <GroupImagePicker avatar={form.avatar} onChange={(avatar) => change({ avatar })} />
      </SetupSection>

      <SetupSection title={t('together.group.customize.description')}>
        <TextField
          multiline
          accessibilityLabel={t('together.group.customize.description')}
          placeholder={t('together.group.customize.descriptionPlaceholder')}
          maxLength={DESCRIPTION_LENGTH}
          value={form.description}
          onChangeText={(description) => change({ description })}
          editable={!saveAndFinish.isBusy}
          boxStyle={styles.description}
        />
        <Text variant="caption" color="gray" align="end" latin>
          {`${form.description.length} / ${DESCRIPTION_LENGTH}`}
        </Text>
        <SettingTiles form={form} isPublic={group.visibility === 'public'} onChange={change} />
        <SwitchRow
          icon="shield-checkmark-outline"
          label={t('together.group.customize.spoilerProtection')}
          value={form.spoilerProtection}
          onChange={(spoilerProtection) => change({ spoilerProtection })}
          style={surfaces.tile}
        />
      </SetupSection>

      <SetupSection
        title={`${t('together.group.customize.initialTitles')} ${t('together.group.customize.optional')}`}
      >
        <Rail gap={spacing.sm} style={layout.bleed}>
          {addedTitles.map((item) => (
            <Poster
              key={item.id}
              uri={posterUrl(item.poster_path, 'w185')}
              width={72}
              label={item.title ?? undefined}
            />
          ))}
          <PressableScale
            accessibilityRole="button"
            onPress={() => setSearchOpen(true)}
            style={[surfaces.tile, styles.dashed, styles.addMore]}
          >
            <Icon name="add" size={24} color="primary" />
            <Text size={11} weight="700" color="gray" align="center">
              {t('together.group.customize.addMore')}
            </Text>
          </PressableScale>
        </Rail>
      </SetupSection>

      <View style={layout.sections}>
        <Button
          size="large"
          icon="checkmark"
          label={t('together.group.customize.finishSetup')}
          busy={saveAndFinish.isBusy}
          onPress={() => void saveAndFinish.run()}
        />
        <Button
          variant="link"
          color="gray"
          label={t('together.group.customize.skipForNow')}
          onPress={openGroup}
        />
      </View>

      <AddTitleSheet
        visible={isSearchOpen}
        title={t('together.group.customize.addTitle')}
        group={group}
        onAdded={(item) => setAddedTitles((shown) => [item, ...shown])}
        onClose={() => setSearchOpen(false)}
      />
    </>
  );
}

function GroupImagePicker({
  avatar,
  onChange,
}: {
  avatar: string;
  onChange: (avatar: string) => void;
}) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const navigation = useNavigation();
  const browse = () =>
    navigation.navigate('AvatarCatalogPicker', { onPicked: (url) => url && onChange(url) });
  return (
    <View style={layout.stack}>
      <PressableScale
        accessibilityRole="button"
        accessibilityLabel={t('together.group.customize.browseImages')}
        onPress={browse}
        outerStyle={styles.preview}
      >
        <Avatar
          uri={resolveGroupAvatar(avatar)}
          size={96}
          fallback={<Icon name="people-outline" size={36} color="gray" />}
        />
        <View style={[styles.pencil, { backgroundColor: colors.primary }]}>
          <Icon name="pencil" size={14} color="onPrimary" />
        </View>
      </PressableScale>
      <Rail gap={0} style={layout.bleed} contentContainerStyle={styles.presets}>
        {GROUP_AVATARS.map(({ id, label, path }) => (
          <PressableScale
            key={id}
            accessibilityRole="button"
            accessibilityLabel={label}
            accessibilityState={{ selected: avatar.includes(path) }}
            hitSlop={0}
            onPress={() => onChange(path)}
            style={[styles.ring, avatar.includes(path) && { borderColor: colors.primary }]}
          >
            <Avatar uri={resolveGroupAvatar(path)} size={38} />
          </PressableScale>
        ))}
        <IconButton
          icon="search-outline"
          label={t('together.group.customize.browseMore')}
          size={44}
          color="gray"
          onPress={browse}
          style={[styles.dashed, { borderColor: colors.gray }]}
        />
      </Rail>
    </View>
  );
}

const styles = StyleSheet.create({
  description: { minHeight: 84 },
  dashed: { borderWidth: 1, borderStyle: 'dashed' },
  addMore: { width: 72, height: 108, alignItems: 'center', justifyContent: 'center', padding: 4 },
  preview: { alignSelf: 'center' },
  pencil: { position: 'absolute', end: 0, bottom: 0, padding: 7, borderRadius: radius.pill },
  presets: { flexGrow: 1, alignItems: 'center', justifyContent: 'space-evenly' },
  ring: { padding: 2, borderWidth: 2, borderColor: 'transparent', borderRadius: radius.pill },
});
