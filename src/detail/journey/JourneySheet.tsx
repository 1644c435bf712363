import { Fragment } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { closeSheetThen } from '@/ui/sheet/closeSheetThen';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import { JourneyRow } from './JourneyRow';
import {
  type JourneyActions,
  journeyGroups,
  type JourneyState,
  type JourneyStep,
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
  const { textAlign } = useI18nLayout();
  const styles = useStyles(getStyles);
  const title = t('showDetail.journey.title');

  function choose({ action }: JourneyStep) {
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
            {heading && <Text style={[styles.heading, { textAlign }]}>{heading}</Text>}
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

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    steps: { maxHeight: 460 },
    content: { paddingHorizontal: spacing.lg + spacing.xs, paddingBottom: spacing.md + 2 },
    heading: {
      marginTop: spacing.md,
      marginBottom: 2,
      fontSize: 11,
      fontWeight: '800',
      letterSpacing: 0.6,
      color: colors.gray,
    },
    separator: { height: StyleSheet.hairlineWidth, backgroundColor: colors.border },
  });
