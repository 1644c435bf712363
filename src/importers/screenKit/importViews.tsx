import type { PropsWithChildren } from 'react';
import { Linking, StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { ScrollPage } from '@/ui/list/List';
import { IconTile } from '@/ui/pictures/IconTile';
import { LiveRegion } from '@/ui/states/LiveRegion';
import { Text } from '@/ui/Text';
import { type Color, darkColors, spacing } from '@/ui/theme/theme';

type PageProps = PropsWithChildren<{
  icon?: IconName;
  tint?: Color;
  heading: string;
  line: string;
  /** Has heading and line read aloud: the member has been waiting for them. */
  isOutcome?: boolean;
}>;

/** One step of the IMDb or Trakt import: a centred heading above a column of blocks. */
export function ImportPage(props: PageProps) {
  const { icon, tint = 'accent', heading, line, isOutcome, children } = props;
  return (
    <ScrollPage contentContainerStyle={styles.page}>
      <LiveRegion role={isOutcome ? 'alert' : undefined} style={styles.hero}>
        {icon && <IconTile icon={icon} tint={tint} size={84} iconSize={44} round />}
        <Text variant="title" heading={2} align="center">
          {heading}
        </Text>
        <Text size={14} color="gray" align="center" style={styles.line}>
          {line}
        </Text>
      </LiveRegion>
      {children}
    </ScrollPage>
  );
}

function Step({ number, text }: { number: number; text: string }) {
  return (
    <View accessible style={styles.step}>
      <View style={styles.badge}>
        <Text size={12} weight="800" align="center">
          {number}
        </Text>
      </View>
      <Text size={14} style={styles.grow}>
        {text}
      </Text>
    </View>
  );
}

type StepsProps = { title: string; steps: string[]; linkLabel: string; url: string };

/** How to get the export from the service's website. */
export function ExportSteps({ title, steps, linkLabel, url }: StepsProps) {
  return (
    <Card style={styles.steps}>
      <Text variant="section" size={15} heading={3}>
        {title}
      </Text>
      {steps.map((text, index) => (
        <Step key={text} number={index + 1} text={text} />
      ))}
      <Button
        variant="link"
        color="accent"
        accessibilityRole="link"
        label={linkLabel}
        onPress={() => Linking.openURL(url).catch(() => {})}
        style={styles.link}
      />
    </Card>
  );
}

export function ErrorLine({ error }: { error: string | null }) {
  if (!error) return null;
  return (
    <Text role="alert" color="#FF6B6B" align="center">
      {error}
    </Text>
  );
}

type ButtonProps = { label: string; icon?: IconName; disabled?: boolean; onPress: () => void };

export function AccentButton(props: ButtonProps) {
  return <Button size="large" color="ink" style={styles.accentButton} {...props} />;
}

export type Stat = { label: string; value: number; muted?: boolean };

function StatRow({ label, value, muted }: Stat) {
  const color = muted ? 'gray' : 'ink';
  return (
    <View accessible style={styles.stat}>
      <Text size={14} color={color} style={styles.grow}>
        {label}
      </Text>
      <Text size={15} color={color} weight={muted ? '500' : '800'}>
        {value}
      </Text>
    </View>
  );
}

type DoneProps = {
  /** Nothing was saved. */
  isFailure?: boolean;
  heading: string;
  line: string;
  stats: Stat[];
  action?: ButtonProps;
  onDone: () => void;
};

/** The counts of a finished run. */
export function ImportDone({ isFailure, heading, line, stats, action, onDone }: DoneProps) {
  const { t } = useTranslation();
  return (
    <ImportPage
      icon={isFailure ? 'alert-circle-outline' : 'checkmark-circle'}
      tint={isFailure ? 'danger' : '#3ED598'}
      heading={heading}
      line={line}
      isOutcome
    >
      {stats.length > 0 && (
        <Card divided>
          {stats.map((stat) => (
            <StatRow key={stat.label} {...stat} />
          ))}
        </Card>
      )}
      {action && <AccentButton {...action} />}
      <Button
        variant="link"
        color="gray"
        label={t('import.common.done')}
        onPress={onDone}
        style={styles.textButton}
      />
    </ImportPage>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, paddingTop: spacing.xl },
  hero: { alignItems: 'center', gap: spacing.md, marginBottom: spacing.sm },
  line: { lineHeight: 21, paddingHorizontal: spacing.sm },
  steps: { gap: spacing.md },
  step: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  badge: {
    width: 24,
    height: 24,
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: darkColors.accent,
  },
  grow: { flex: 1 },
  link: { alignSelf: 'flex-start', marginTop: spacing.xs },
  accentButton: { borderColor: darkColors.accent, backgroundColor: darkColors.accent },
  stat: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 48,
    paddingHorizontal: spacing.lg,
  },
  textButton: { alignSelf: 'center', marginTop: spacing.sm },
});
