import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';

import { clamp } from '@/core/values/clamp';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { Eyebrow } from '@/taste/Eyebrow';
import { getStyles } from '@/taste/styles';
import {
  GENRES,
  localizedGenreLabel,
  localizedProviderLabel,
  STREAMING_PROVIDERS,
} from '@/taste/vocabulary';
import { Button } from '@/ui/controls/Button';
import { touchSlop } from '@/ui/controls/controlLayout';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { useBottomInset } from '@/ui/screen/insets';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { PeopleStep, TitleStep } from './CatalogueSteps';
import { ChipPicker, DealbreakerStep } from './ChipSteps';
import { saveTasteWizard } from './savedSelection';
import {
  finishBlockers,
  isStepSatisfied,
  localizedBlocker,
  localizedStep,
  type SelectionProps,
  stepCount,
  type TasteSelection,
  type TasteStep,
  toggle,
} from './selection';

const CHIP_STEPS = {
  genres: { entries: GENRES, labelOf: localizedGenreLabel },
  providers: { entries: STREAMING_PROVIDERS, labelOf: localizedProviderLabel },
};

type Props = {
  /** These two are read only when the wizard mounts. */
  initialSelection: TasteSelection;
  initialStep: number;
  steps: TasteStep[];
  /** Without it there is no Cancel button. */
  onCancel?: () => void;
  onSaved: () => void;
  /** The member leaves the confirmation. */
  onDone: () => void;
};

async function save(...args: Parameters<typeof saveTasteWizard>) {
  const result = await saveTasteWizard(...args);
  if ('error' in result) throw new Error(result.error);
  return result;
}

/** Edits the selection step by step. Nothing is written before Finish. */
export function Wizard({ initialSelection, initialStep, steps, onCancel, onSaved, onDone }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const own = useStyles(getOwnStyles);
  const paddingBottom = useBottomInset();
  const [index, setIndex] = useState(clamp(initialStep, 0, steps.length - 1));
  const [opened] = useState(initialSelection);
  const [selection, setSelection] = useState(opened);
  const [failed, setFailed] = useState<TasteSelection | null>(null);
  const [result, setResult] = useState<{ badgeUnlocked: boolean } | null>(null);
  const page = useRef<ScrollView>(null);
  const finish = useAction(save, {
    tag: '[TasteWizard] save failed:',
    onSuccess(saved) {
      setResult(saved);
      onSaved();
    },
    onError: (_message, _error, sent) => setFailed(sent),
  });
  if (result) return <Confirmation badgeUnlocked={result.badgeUnlocked} onDone={onDone} />;

  function showStep(target: number) {
    if (target === index) page.current?.scrollTo({ y: 0 });
    else setIndex(target);
  }

  const step = localizedStep(t, steps[index]!);
  const isLast = index === steps.length - 1;
  const blockers = isLast ? finishBlockers(selection, steps) : [];
  const requirement = step.min
    ? t('taste.wizard.minimum', { count: step.min })
    : t('taste.wizard.optional');
  const isSatisfied = isStepSatisfied(selection, step);
  const blockerPanel = blockers.length > 0 && (
    <View style={own.blockers}>
      <Eyebrow color="danger">{t('taste.wizard.blockersHead')}</Eyebrow>
      {blockers.map((blocker) => (
        <OptionRow
          key={blocker.kind + blocker.step.id}
          label={localizedBlocker(t, blocker)}
          chevron
          hitSlop={touchSlop(32)}
          onPress={() => showStep(blocker.stepIndex)}
          style={own.blocker}
          labelStyle={styles.taskLabel}
        />
      ))}
    </View>
  );
  return (
    // Mounted anew for each step, so a screen reader goes on at the top of the new one.
    <View key={step.id} style={styles.fill}>
      <ScrollPage ref={page} contentContainerStyle={[styles.page, own.body]}>
        <View
          accessible
          role="img"
          aria-label={t('onboarding.progress.stepOf', { step: index + 1, total: steps.length })}
          style={own.dots}
        >
          {steps.map(({ id }, position) => (
            <View
              key={id}
              style={[
                own.dot,
                position < index && own.doneDot,
                position === index && own.currentDot,
              ]}
            />
          ))}
        </View>
        <View style={own.head}>
          <Text variant="title" heading={2}>
            {step.title}
          </Text>
          <Text color="gray">{step.subtitle}</Text>
        </View>
        <StepBody id={step.id} selection={selection} setSelection={setSelection} />
        {!isSatisfied && blockerPanel}
      </ScrollPage>
      {/* Blockers move to the button once the count no longer explains why it is disabled. */}
      <View style={[own.footer, { paddingBottom }]}>
        {!!finish.error && (
          <Text color="danger" role="alert">
            {finish.error}
          </Text>
        )}
        {isSatisfied && blockerPanel}
        <Text variant="caption" color="gray" aria-live="polite">
          {t('taste.wizard.selected', { count: stepCount(selection, step.id) })} · {requirement}
        </Text>
        <View style={styles.row}>
          {onCancel && (
            <Button
              variant="outline"
              pill
              label={t('common.cancel')}
              onPress={onCancel}
              style={own.ghost}
            />
          )}
          {index > 0 && (
            <Button
              variant="outline"
              pill
              label={t('common.back')}
              onPress={() => setIndex(index - 1)}
              style={own.ghost}
            />
          )}
          {isLast ? (
            <Button
              pill
              label={t(finish.isBusy ? 'taste.wizard.saving' : 'taste.wizard.finish')}
              disabled={finish.isBusy || blockers.length > 0}
              onPress={() => finish.run(selection, { opened, failed })}
              style={styles.fill}
            />
          ) : (
            <Button
              pill
              label={t('common.continue')}
              disabled={!isSatisfied}
              onPress={() => setIndex(index + 1)}
              style={styles.fill}
            />
          )}
        </View>
      </View>
    </View>
  );
}

function StepBody({ id, ...props }: SelectionProps & Pick<TasteStep, 'id'>) {
  const { t } = useTranslation();
  if (id === 'titles') return <TitleStep {...props} />;
  if (id === 'people') return <PeopleStep {...props} />;
  if (id === 'dealbreakers') return <DealbreakerStep {...props} />;
  const { entries, labelOf } = CHIP_STEPS[id];
  return (
    <ChipPicker
      options={entries.map((entry) => ({ id: entry.id, label: labelOf(t, entry.id) }))}
      selected={props.selection[id]}
      onToggle={(value) =>
        props.setSelection((current) => ({ ...current, [id]: toggle(current[id], value) }))
      }
    />
  );
}

function Confirmation({ badgeUnlocked, onDone }: { badgeUnlocked: boolean; onDone: () => void }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <ScrollPage contentContainerStyle={styles.page}>
      <Card style={[styles.block, styles.highlighted]}>
        <Eyebrow>{t('taste.done.eyebrow')}</Eyebrow>
        <Text variant="title" heading={2}>
          {t('taste.done.title')}
        </Text>
        {badgeUnlocked && (
          <View style={styles.row}>
            <Icon name="sparkles" size={16} color="primary" />
            <Text weight="700" color="primary">
              {t('taste.done.badge')}
            </Text>
          </View>
        )}
        <Text color="gray">{t('taste.done.more')}</Text>
        <Button pill label={t('taste.wizard.seeReport')} onPress={onDone} />
      </Card>
    </ScrollPage>
  );
}

const getOwnStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    body: { paddingBottom: spacing.xl },
    dots: { flexDirection: 'row', gap: 6 },
    dot: { width: 22, height: 3, borderRadius: 2, backgroundColor: colors.border },
    doneDot: { backgroundColor: colors.gray },
    currentDot: { backgroundColor: colors.primary },
    head: { gap: spacing.xs, marginBottom: spacing.xs },
    footer: {
      gap: spacing.sm,
      paddingHorizontal: spacing.lg,
      paddingTop: 10,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.border,
    },
    blockers: {
      paddingHorizontal: spacing.md,
      paddingTop: spacing.sm,
      paddingBottom: spacing.xs,
      borderWidth: 1,
      borderColor: colors.danger,
      borderRadius: 14,
    },
    blocker: { minHeight: 32, paddingHorizontal: 0 },
    ghost: { paddingHorizontal: spacing.lg + spacing.xs },
  });
