import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Eyebrow } from '@/taste/Eyebrow';
import {
  gainOf,
  localizedComponentMeta,
  localizedMaturityCopy,
  maturityRatio,
  nextActions,
  type TasteMaturity,
  type TasteReadiness,
  yourPart,
} from '@/taste/maturity';
import { getStyles } from '@/taste/styles';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Card } from '@/ui/list/Card';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { useStyles } from '@/ui/theme/useStyles';

type OnEdit = { onEdit: (stepIndex: number) => void };

/** An empty bar still shows a sliver. */
function Bar({ ratio }: { ratio: number }) {
  return <ProgressBar progress={Math.max(0.03, ratio)} height={8} trackColor="bg" />;
}

export function YourPart({ maturity }: { maturity: TasteMaturity }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { done, total, remaining } = yourPart(maturity);
  if (!total) return null;
  const open = remaining.length;
  return (
    <Card style={styles.block}>
      <Eyebrow color="gray">{t('taste.yourPart.label')}</Eyebrow>
      <Text size={15} weight="700">
        <Text size={30} weight="800" color="primary">
          {done}
        </Text>{' '}
        {t('taste.done.ofDone', { total })}
      </Text>
      <Bar ratio={done / total} />
      <Text size={12.5} color="gray" latin={open > 0}>
        {open
          ? `${open} ${open === 1 ? 'thing' : 'things'} still only you can answer — you can raise this any time.`
          : t('taste.yourPart.allIn')}
      </Text>
    </Card>
  );
}

export function GettingStarted({ readiness, onEdit }: { readiness: TasteReadiness } & OnEdit) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const openLibrary = () =>
    navigation.navigate('Library', { screen: 'WatchlistHome', initial: false, pop: true });
  return (
    <Card style={[styles.block, styles.highlighted]}>
      <Eyebrow>{t('taste.starter.eyebrow')}</Eyebrow>
      <Text variant="section" heading={2}>
        {t('taste.starter.title')}
      </Text>
      <Text size={12.5} color="gray">
        {t('taste.starter.copy')}
      </Text>
      {readiness.steps.map(({ key, step, have, target }) => (
        <OptionRow
          key={key}
          label={t(`taste.starter.${key}.label`)}
          caption={t(`taste.starter.${key}.detail`)}
          trailing={
            <Text weight="800" color={target > 0 && have >= target ? 'primary' : 'gray'} latin>
              {target > 0 ? `${have}/${target}` : have}
            </Text>
          }
          onPress={step === undefined ? openLibrary : () => onEdit(step)}
          style={styles.taskRow}
          labelStyle={styles.taskLabel}
        />
      ))}
      <Text variant="caption" color="gray">
        {t('taste.starter.foot')}
      </Text>
    </Card>
  );
}

export function MaturityBlock({ maturity, onEdit }: { maturity: TasteMaturity } & OnEdit) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const actions = nextActions(maturity);
  return (
    <Card style={styles.block}>
      <SectionHeader
        title={t('taste.maturity.title')}
        subtitle={localizedMaturityCopy(t, maturity.score)}
        style={styles.heading}
      >
        <Text variant="caption" color="gray" latin>
          <Text size={28} weight="800" color="primary">
            {maturity.score}
          </Text>{' '}
          / {maturity.ceiling}
        </Text>
      </SectionHeader>
      <Bar ratio={maturityRatio(maturity)} />
      <View style={[styles.row, own.tracks]}>
        <Track
          label={t('taste.maturity.youTold')}
          score={maturity.toldScore}
          ceiling={maturity.toldCeiling}
        />
        <Track
          label={t('taste.maturity.weLearned')}
          score={maturity.learnedScore}
          ceiling={maturity.learnedCeiling}
        />
      </View>
      {actions.length > 0 && (
        <Text variant="caption" weight="800" heading={3}>
          {t('taste.maturity.doNext')}
        </Text>
      )}
      {actions.map((action) => {
        const { label, detail, step } = localizedComponentMeta(t, action.key);
        return (
          <OptionRow
            key={action.key}
            label={label}
            caption={detail}
            trailing={
              <Text weight="800" color="primary" latin>
                +{Math.round(gainOf(action))}
              </Text>
            }
            disabled={step === undefined}
            onPress={() => step !== undefined && onEdit(step)}
            style={[styles.taskRow, own.undimmed]}
            labelStyle={styles.taskLabel}
          />
        );
      })}
    </Card>
  );
}

function Track({ label, score, ceiling }: { label: string; score: number; ceiling: number }) {
  return (
    <Text size={12} color="gray">
      {label}{' '}
      <Text weight="800" color="ink">
        {score}
      </Text>
      /{ceiling}
    </Text>
  );
}

const own = StyleSheet.create({
  tracks: { flexWrap: 'wrap', justifyContent: 'space-between' },
  // A task without a wizard step is still worth reading.
  undimmed: { opacity: 1 },
});
