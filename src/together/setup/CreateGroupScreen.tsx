import { useState } from 'react';
import { View, StyleSheet } from 'react-native';

import { useLoad } from '@/core/loading/useLoad';
import { useReplaceScreen } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { getSurfaces, layout } from '@/together/layout';
import { findSimilarPublicGroups } from '@/together/service/groups';
import { localizedMediaScopes, localizedMemberCount } from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { CheckMark } from '@/ui/controls/Checkbox';
import { OptionRow } from '@/ui/controls/OptionRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { TextField } from '@/ui/controls/TextField';
import { Icon } from '@/ui/Icon';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { groupCreator } from './groupCreator';
import { SetupPage, SetupSection } from './SetupPage';

const NAME_LENGTH = { min: 2, max: 30 };
const VISIBILITIES = [
  { key: 'public', icon: 'globe-outline' },
  { key: 'private', icon: 'lock-closed-outline' },
] as const;

/** Step 1 of a new group: what it watches, its name and who may join. */
export function CreateGroupScreen() {
  const { t } = useTranslation();
  const replaceScreen = useReplaceScreen();
  const surfaces = useStyles(getSurfaces);
  const [mediaScope, setMediaScope] = useState<'movies' | 'tv' | 'both'>('both');
  const [name, setName] = useState('');
  const [visibility, setVisibility] = useState<'public' | 'private'>('private');
  const [checkedName, setCheckedName] = useState('');
  const { data: similarGroups } = useLoad(() => findSimilarPublicGroups(checkedName), {
    key: checkedName,
    initial: [],
  });
  const onNameBlur = () => setCheckedName(visibility === 'public' ? name : '');

  const [createGroupOnce] = useState(groupCreator);
  const create = useAction(() => createGroupOnce({ name: name.trim(), mediaScope, visibility }), {
    tag: '[together] creating a group failed:',
    onSuccess: (group) => replaceScreen('CustomizeGroup', { groupId: group.id, group }),
    onError: (message) => showDialog(t('together.create.createError'), message),
  });
  function onContinue() {
    if (name.trim().length >= NAME_LENGTH.min) void create.run();
    else showDialog(t('together.create.nameAlertTitle'), t('together.create.nameTooShort'));
  }

  return (
    <SetupPage step={1}>
      <SetupSection title={t('together.create.scopeSection')}>
        <View role="radiogroup" style={styles.scopes}>
          {localizedMediaScopes(t).map(({ key, label, icon }) => (
            <PressableScale
              key={key}
              accessibilityRole="radio"
              accessibilityLabel={label}
              accessibilityState={{ checked: key === mediaScope }}
              hitSlop={0}
              onPress={() => setMediaScope(key)}
              outerStyle={layout.fill}
              style={[surfaces.tile, styles.scope, key === mediaScope && surfaces.accent]}
            >
              <Icon name={icon} size={26} color={key === mediaScope ? 'primary' : 'gray'} />
              <Text size={12.5} weight="700" align="center">
                {label}
              </Text>
              {key === mediaScope && (
                <View style={styles.badge}>
                  <CheckMark checked round size={18} />
                </View>
              )}
            </PressableScale>
          ))}
        </View>
      </SetupSection>

      <SetupSection title={t('together.create.nameSection')}>
        <TextField
          accessibilityLabel={t('together.create.nameSection')}
          placeholder={t('together.create.namePlaceholder')}
          maxLength={NAME_LENGTH.max}
          value={name}
          onChangeText={setName}
          editable={!create.isBusy}
          onBlur={onNameBlur}
          trailing={
            <Text
              variant="caption"
              color="gray"
              latin
            >{`${name.length} / ${NAME_LENGTH.max}`}</Text>
          }
        />
        <Text variant="caption" color="gray">
          {t('together.create.nameHint')}
        </Text>
      </SetupSection>

      <SetupSection title={t('together.create.joinSection')}>
        <View role="radiogroup" style={layout.tightStack}>
          {VISIBILITIES.map(({ key, icon }) => (
            <OptionRow
              key={key}
              accessibilityRole="radio"
              icon={icon}
              label={t(`together.create.${key}.title`)}
              caption={t(`together.create.${key}.desc`)}
              selected={key === visibility}
              trailing={<CheckMark round checked={key === visibility} />}
              onPress={() => setVisibility(key)}
              style={[surfaces.tile, styles.visibility, key === visibility && surfaces.accent]}
              labelStyle={styles.bold}
            />
          ))}
        </View>
        {visibility === 'public' && (
          <Text variant="caption" color="gray">
            {t('together.create.publicHint')}
          </Text>
        )}
      </SetupSection>

      {similarGroups.length > 0 && (
        <SetupSection title={t('together.create.similarGroups')}>
          {similarGroups.map((group) => (
            <View key={group.id} style={surfaces.tile}>
              <Text weight="800">{group.name}</Text>
              <Text variant="caption" color="gray">
                {localizedMemberCount(t, group)}
              </Text>
            </View>
          ))}
        </SetupSection>
      )}

      <Button
        size="large"
        label={t('together.create.continue')}
        busy={create.isBusy}
        onPress={onContinue}
      />
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  scopes: { flexDirection: 'row', gap: spacing.sm },
  scope: {
    flexGrow: 1,
    minHeight: 92,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
  },
  badge: { position: 'absolute', top: 6, end: 6 },
  visibility: { minHeight: 64 },
  bold: { fontWeight: '700' },
});
