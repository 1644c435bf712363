import { useState } from 'react';
import { View, ScrollView, StyleSheet } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { getSurfaces, layout } from '@/together/layout';
import {
  GROUP_CATEGORIES,
  MEMBER_LIMITS,
  POLL_CREATE_OPTIONS,
} from '@/together/service/groupRecords';
import { localizedPollCreateOptionLabel } from '@/together/texts/groupTexts';
import { OptionRow } from '@/ui/controls/OptionRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { SettingsForm } from './groupSettings';

type Props = {
  form: SettingsForm;
  isPublic: boolean;
  onChange: (changes: Partial<SettingsForm>) => void;
};

type Setting = {
  label: string;
  icon: IconName;
  value: string;
  disabled?: boolean;
  choices: { label: string; changes: Partial<SettingsForm> }[];
};

/** The settings that are picked from a list, and the sheet with that list. */
export function SettingTiles({ form, isPublic, onChange }: Props) {
  const { t } = useTranslation();
  const [chosen, setChosen] = useState<Setting | null>(null);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const limitLabel = (count: number) => t('together.group.customize.membersCount', { count });
  const approvalLabel = (isRequired: boolean) =>
    t(`together.group.customize.${isRequired ? 'approvalRequired' : 'anyoneCanJoin'}`);

  const settings: Setting[] = [
    {
      label: t('together.group.customize.category'),
      icon: 'film-outline',
      value: form.category,
      choices: GROUP_CATEGORIES.map((category) => ({ label: category, changes: { category } })),
    },
    {
      label: t('together.group.customize.memberLimit'),
      icon: 'people-outline',
      value: limitLabel(form.memberLimit),
      choices: MEMBER_LIMITS.map((memberLimit) => ({
        label: limitLabel(memberLimit),
        changes: { memberLimit },
      })),
    },
    {
      label: t('together.group.customize.joinApproval'),
      icon: 'person-add-outline',
      value: isPublic
        ? approvalLabel(form.joinApprovalRequired)
        : t('together.group.customize.inviteOnly'),
      disabled: !isPublic,
      choices: [false, true].map((joinApprovalRequired) => ({
        label: approvalLabel(joinApprovalRequired),
        changes: { joinApprovalRequired },
      })),
    },
    {
      label: t('together.group.customize.whoCanCreatePolls'),
      icon: 'stats-chart-outline',
      value: localizedPollCreateOptionLabel(t, form.whoCanCreatePolls),
      choices: POLL_CREATE_OPTIONS.map(({ key }) => ({
        label: localizedPollCreateOptionLabel(t, key),
        changes: { whoCanCreatePolls: key },
      })),
    },
  ];

  return (
    <View style={styles.grid}>
      {settings.map((setting) => (
        <SettingTile
          key={setting.label}
          setting={setting}
          onPress={() => {
            setChosen(setting);
            setOpen(true);
          }}
        />
      ))}
      <BottomSheet visible={isOpen} label={chosen?.label ?? ''} onClose={close} share={0.8}>
        <SheetHeader title={chosen?.label ?? ''} onClose={close} />
        <ScrollView contentContainerStyle={styles.choices}>
          {chosen?.choices.map(({ label, changes }) => (
            <OptionRow
              key={label}
              label={label}
              onPress={() => {
                onChange(changes);
                close();
              }}
            />
          ))}
        </ScrollView>
      </BottomSheet>
    </View>
  );
}

function SettingTile({ setting, onPress }: { setting: Setting; onPress: () => void }) {
  const surfaces = useStyles(getSurfaces);
  const { label, icon, value, disabled } = setting;
  return (
    <PressableScale
      accessibilityRole="button"
      disabled={disabled}
      hitSlop={0}
      onPress={onPress}
      outerStyle={styles.cell}
      style={[surfaces.tile, layout.tightRow, styles.tile, disabled && styles.disabled]}
    >
      <Icon name={icon} size={18} color="primary" />
      <View style={layout.texts}>
        <Text size={10.5} color="gray">
          {label}
        </Text>
        <Text size={13} weight="800">
          {value || '—'}
        </Text>
      </View>
      <Icon name={CHEVRON_FORWARD} size={14} color="gray" />
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  cell: { flexBasis: '45%', flexGrow: 1 },
  tile: { flexGrow: 1 },
  disabled: { opacity: 0.55 },
  choices: { paddingHorizontal: spacing.sm },
});
