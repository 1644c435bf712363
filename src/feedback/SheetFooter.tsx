import { StyleSheet, View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { spacing } from '@/ui/theme/theme';

type Props = {
  skipLabel: string;
  saveLabel: string;
  saving: boolean;
  onSkip: () => void;
  onSave: () => void;
  /** How much wider Save is than Skip. */
  saveShare: number;
  withIcon?: boolean;
};

/** Skip and Save of a feedback sheet. */
export function SheetFooter(props: Props) {
  const { skipLabel, saveLabel, saving, onSkip, onSave, saveShare, withIcon } = props;
  return (
    <View style={styles.row}>
      <Button variant="outline" label={skipLabel} onPress={onSkip} style={styles.skip} />
      <Button
        label={saveLabel}
        icon={withIcon ? 'checkmark' : undefined}
        busy={saving}
        onPress={onSave}
        style={{ flex: saveShare }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm + 2 },
  skip: { flex: 1 },
});
