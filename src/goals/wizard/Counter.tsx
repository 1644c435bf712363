import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Props = {
  label: string;
  value: number;
  /** Called with -1 or 1. */
  onStep: (step: number) => void;
  /** Tells the buttons from their neighbours; the label by default. */
  name?: string;
};

function Counter({ label, name = label, value, onStep, size }: Props & { size: number }) {
  const { t } = useTranslation();
  const button = (step: number) => (
    <IconButton
      icon={step < 0 ? 'remove' : 'add'}
      label={`${t(step < 0 ? 'goals.common.decrease' : 'goals.common.increase')}: ${name}`}
      size={size > 20 ? 48 : 34}
      background="cardAlt"
      haptic
      repeatable
      onPress={() => onStep(step)}
    />
  );
  return (
    <View style={styles.counter}>
      {button(-1)}
      <Text
        variant="title"
        size={size}
        align="center"
        aria-live="polite"
        style={{ minWidth: size * 1.8 }}
      >
        {value}
      </Text>
      {button(1)}
    </View>
  );
}

export function CounterRow(props: Props) {
  return (
    <View style={styles.row}>
      <Text size={14} weight="600" style={styles.label}>
        {props.label}
      </Text>
      <Counter {...props} size={17} />
    </View>
  );
}

export function CounterCard({ caption, ...props }: Props & { caption: string; size: number }) {
  return (
    <Card style={styles.card}>
      <Text size={14} weight="700" color="gray">
        {props.label}
      </Text>
      <Counter {...props} />
      <Text size={14} weight="700" color="primary">
        {caption}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  counter: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  label: { flex: 1 },
  card: { alignItems: 'center', gap: spacing.md, paddingVertical: spacing.xl },
});
