import { Fragment } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { closeSheetThen } from '@/ui/sheet/closeSheetThen';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import {
  type JourneyActions,
  journeyGroups,
  type JourneyState,
  type JourneyOption,
} from './journeySteps';

type Props = JourneyState &
  JourneyActions & {
    visible: boolean;
    onClose: () => void;
    /** A write of the screen is in progress. */
    busy?: boolean;
  };

/** The tracking state of a title and the steps that change it. */
export function JourneySheet(props: Props) {
  const { visible, onClose, busy = false, onRemove } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const title = t('showDetail.journey.title');

  function choose({ action }: JourneyOption) {
    // The caller closes the sheet once it has the episodes to jump to.
    if (action === 'onJumpToEpisode') props.onJumpToEpisode?.();
    else closeSheetThen(onClose, props[action]);
  }

  return (
    <BottomSheet visible={visible} label={title} onClose={onClose}>
      <SheetHeader icon="book-outline" title={title} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        style={styles.steps}
        contentContainerStyle={styles.content}
      >
        {journeyGroups(t, props, Boolean(onRemove)).map(({ heading, steps }) => (
          <Fragment key={heading}>
            {!!heading && (
              <Text size={11} weight="800" color="gray" style={styles.heading}>
                {heading}
              </Text>
            )}
            {steps.map((step, index) => (
              <Fragment key={step.key}>
                {index > 0 && <View style={styles.separator} />}
                <JourneyRow step={step} busy={busy} onPress={() => choose(step)} />
              </Fragment>
            ))}
          </Fragment>
        ))}
      </ScrollView>
    </BottomSheet>
  );
}

type JourneyRowProps = { step: JourneyOption; busy: boolean; onPress: () => void };

/** One step of the journey; the round mark says whether the title is at it. */
function JourneyRow({ step, busy, onPress }: JourneyRowProps) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const isJump = step.key === 'jumpToEpisode';
  const isDisabled = !isJump && (busy || step.isDisabled);
  const color = step.isDestructive ? colors.danger : step.isCurrent ? colors.primary : colors.ink;

  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ disabled: isDisabled, selected: step.isCurrent }}
      haptic={!isJump && !step.isDestructive}
      disabled={isDisabled}
      hitSlop={0}
      onPress={onPress}
      style={[styles.row, isDisabled && styles.disabled]}
    >
      <View style={styles.icon}>
        <Icon name={step.icon} size={18} color={color} />
      </View>
      <View style={styles.texts}>
        <Text size={14.5} weight="700" color={color} style={styles.label}>
          {step.label}
        </Text>
        <Text size={12} weight="400" color="gray" style={styles.subtitle}>
          {step.subtitle}
        </Text>
      </View>
      {isJump && <Icon name={CHEVRON_FORWARD} size={17} color="gray" />}
      {!isJump && !step.isDestructive && (
        <View style={[styles.mark, step.isCurrent && styles.currentMark]}>
          {step.isCurrent && <View style={styles.dot} />}
        </View>
      )}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    steps: { maxHeight: 460 },
    content: { paddingHorizontal: spacing.lg + spacing.xs, paddingBottom: spacing.md + 2 },
    heading: { marginTop: spacing.md, marginBottom: 2, letterSpacing: 0.6 },
    separator: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm + 2, minHeight: 54 },
    disabled: { opacity: 0.4 },
    icon: { width: 26, alignItems: 'center' },
    texts: { flex: 1, gap: 1, paddingVertical: 7 },
    label: { lineHeight: 20 },
    subtitle: { lineHeight: 17 },
    mark: {
      width: 20,
      height: 20,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1.5,
      borderColor: colors.border,
      borderRadius: 10,
    },
    currentMark: { borderColor: colors.primary },
    dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: colors.primary },
  });
