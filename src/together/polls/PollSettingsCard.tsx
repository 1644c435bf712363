import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { POLL_END_DAY_OPTIONS } from '@/together/service/pollRules';
import { localizedPollDurationLabel } from '@/together/texts/groupTexts';
import { OptionRow } from '@/ui/controls/OptionRow';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import type { PollSettings } from './usePollForm';

/** A choice without a `change` cannot be pressed. */
type Choice = { label: string; isCurrent: boolean; change?: Partial<PollSettings> };
type Setting = { icon: IconName; label: string; choices: Choice[] };

function describeSettings(t: Translate, current: PollSettings): Setting[] {
  return [
    {
      icon: 'list-outline',
      label: t('together.group.poll.create.votingType'),
      choices: [{ label: t('together.group.poll.create.singleChoice'), isCurrent: true }],
    },
    {
      icon: 'people-outline',
      label: t('together.group.poll.create.whoCanVote'),
      choices: [
        { label: t('together.group.poll.create.allMembers'), isCurrent: true },
        { label: t('together.group.poll.create.ownerOnlySoon'), isCurrent: false },
      ],
    },
    {
      icon: 'time-outline',
      label: t('together.group.poll.create.pollDuration'),
      choices: POLL_END_DAY_OPTIONS.map((endsInDays) => ({
        label: localizedPollDurationLabel(t, endsInDays),
        isCurrent: endsInDays === current.endsInDays,
        change: { endsInDays },
      })),
    },
    {
      icon: 'add-circle-outline',
      label: t('together.group.poll.create.membersCanAddOptions'),
      choices: [true, false].map((allowMemberOptions) => ({
        label: t(`together.group.poll.create.${allowMemberOptions ? 'on' : 'off'}`),
        isCurrent: allowMemberOptions === current.allowMemberOptions,
        change: { allowMemberOptions },
      })),
    },
  ];
}

type Props = { settings: PollSettings; onChange: (settings: PollSettings) => void };

/** A new poll's settings; each row opens a sheet with its choices. */
export function PollSettingsCard({ settings, onChange }: Props) {
  const { t } = useTranslation();
  const [opened, setOpened] = useState<Setting | null>(null);
  const close = () => setOpened(null);
  const mark = t('together.group.poll.create.selectedMark');

  return (
    <View>
      <SectionHeader title={t('together.group.poll.create.pollSettings')} />
      <Card divided>
        {describeSettings(t, settings).map((setting) => (
          <SettingsRow key={setting.icon} setting={setting} onPress={() => setOpened(setting)} />
        ))}
      </Card>
      <BottomSheet visible={!!opened} label={opened?.label ?? ''} onClose={close}>
        <SheetHeader title={opened?.label ?? ''} onClose={close} />
        <View style={styles.choices}>
          {opened?.choices.map(({ label, isCurrent, change }) => (
            <OptionRow
              key={label}
              label={isCurrent ? label + mark : label}
              color={isCurrent ? 'primary' : change ? 'ink' : 'gray'}
              disabled={!change}
              style={styles.choice}
              onPress={() => {
                onChange({ ...settings, ...change });
                close();
              }}
            />
          ))}
        </View>
      </BottomSheet>
    </View>
  );
}

function SettingsRow({ setting, onPress }: { setting: Setting; onPress: () => void }) {
  return (
    <OptionRow
      chevron
      icon={setting.icon}
      iconColor="primary"
      label={setting.label}
      labelStyle={styles.label}
      onPress={onPress}
      trailing={
        <Text color="gray" numberOfLines={1} style={styles.value}>
          {setting.choices.find((choice) => choice.isCurrent)?.label}
        </Text>
      }
    />
  );
}

const styles = StyleSheet.create({
  label: { fontSize: 14 },
  value: { maxWidth: '38%' },
  choices: { paddingHorizontal: spacing.sm },
  // The colour tells what is chosen, also where it cannot be changed.
  choice: { opacity: 1 },
});
