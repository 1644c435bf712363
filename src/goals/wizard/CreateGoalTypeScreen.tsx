import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useRouteParams } from '@/core/navigation';
import { buildDraft } from '@/goals/drafts';
import { localizedGoalTypeList } from '@/goals/goalTexts';
import type { GoalDraft, GoalTypeInfo, WeeklyGoal } from '@/goals/goalTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { CheckMark } from '@/ui/controls/Checkbox';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { WizardStep } from './WizardStep';

declare global {
  interface RouteParams {
    CreateGoalType: { editing?: boolean; goal?: WeeklyGoal } | undefined;
  }
}

function draftOfType(type: string, edited: WeeklyGoal | undefined): GoalDraft {
  if (!edited) return buildDraft({ type });
  if (edited.type === type) return { ...edited };
  const { id, weekStartsOn, autoCarryOver, notifications, difficulty } = edited;
  return { ...buildDraft({ type }), id, weekStartsOn, autoCarryOver, notifications, difficulty };
}

export function CreateGoalTypeScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { editing = false, goal } = useRouteParams('CreateGoalType') ?? {};
  const edited = editing ? goal : undefined;
  const [type, setType] = useState(goal?.type ?? 'episodes');
  const next = () =>
    navigation.navigate('ConfigureGoal', { draft: draftOfType(type, edited), editing, goal });
  const title = t('goals.create.stepTitle');
  return (
    <WizardStep
      step={1}
      editing={editing}
      title={title}
      button={{ label: t('goals.common.next'), onPress: next }}
    >
      {editing && <Text color="gray">{t('goals.create.editHint')}</Text>}
      <Card divided role="radiogroup" aria-label={title}>
        {localizedGoalTypeList(t).map((info) => (
          <TypeRow
            key={info.key}
            info={info}
            isSelected={info.key === type}
            isCurrent={info.key === edited?.type}
            onPress={() => setType(info.key)}
          />
        ))}
      </Card>
    </WizardStep>
  );
}

type RowProps = {
  info: GoalTypeInfo;
  isSelected: boolean;
  isCurrent: boolean;
  onPress: () => void;
};

function TypeRow({ info, isSelected, isCurrent, onPress }: RowProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole="radio"
      accessibilityState={{ checked: isSelected }}
      haptic
      hitSlop={0}
      onPress={onPress}
      style={[styles.row, isCurrent && styles.current]}
    >
      <View style={[styles.holder, (isSelected || isCurrent) && styles.markedHolder]}>
        <Icon name={info.icon} color="primary" />
      </View>
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <Text size={15} weight="700">
            {info.title}
          </Text>
          {(isCurrent || info.isNew) && (
            <Text size={9.5} weight="800" color="onPrimary" style={styles.badge}>
              {t(isCurrent ? 'goals.common.badgeCurrent' : 'goals.common.badgeNew')}
            </Text>
          )}
        </View>
        <Text size={12.5} color="gray" numberOfLines={2}>
          {info.subtitle}
        </Text>
      </View>
      <CheckMark checked={isSelected} size={22} round />
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: 14 },
    current: { backgroundColor: withAlpha(colors.primary, 0.08) },
    holder: {
      width: 42,
      height: 42,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 21,
      backgroundColor: withAlpha(colors.primary, 0.094),
    },
    markedHolder: { backgroundColor: withAlpha(colors.primary, 0.2) },
    texts: { flex: 1, gap: 3 },
    titleLine: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: spacing.sm,
    },
    badge: {
      overflow: 'hidden',
      paddingHorizontal: 7,
      paddingVertical: 2,
      borderRadius: radius.sm,
      backgroundColor: colors.primary,
    },
  });
