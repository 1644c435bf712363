import { ScrollView, StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { useInSteps } from '@/ui/list/useInSteps';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { GoldHeading } from './ImportStatsSection';
import { GOLD, IMPORT_COMPLETE_RADIUS } from './palette';

type UnmatchedGroup = { label: string; items: string[] };

type Props = { visible: boolean; onClose: () => void; groups: UnmatchedGroup[] };

/** The titles that an import could not bring in, as the export names them. */
export function UnmatchedTitlesSheet({ visible, onClose, groups }: Props) {
  const { t } = useTranslation();
  const title = t('import.complete.unmatchedSheet.title');
  const count = groups.reduce((sum, { items }) => sum + items.length, 0);
  return (
    <BottomSheet visible={visible} label={title} onClose={onClose} share={0.95}>
      <SheetHeader title={title} onClose={onClose} />
      <Text color="gray" style={styles.subtitle}>
        {t('import.complete.unmatchedSheet.subtitle', { count })}
      </Text>
      <ScrollView
        tabIndex={0}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.list}
      >
        {groups.map((group) => (
          <GroupCard key={group.label} {...group} />
        ))}
      </ScrollView>
      <Button size="large" label="Done" onPress={onClose} style={styles.done} />
    </BottomSheet>
  );
}

function GroupCard({ label, items }: UnmatchedGroup) {
  return (
    <Card style={styles.card}>
      <GoldHeading title={label} />
      {useInSteps(items, 50).map((name, index) => (
        <View key={index} style={styles.line}>
          <Icon name="help-circle-outline" size={16} color="danger" />
          <Text size={14} style={styles.name}>
            {name}
          </Text>
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  subtitle: { paddingHorizontal: spacing.lg + spacing.xs },
  list: { gap: spacing.md, padding: spacing.lg },
  card: { gap: spacing.md, borderRadius: IMPORT_COMPLETE_RADIUS.row },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  name: { flex: 1 },
  done: { marginHorizontal: spacing.lg, borderColor: GOLD, backgroundColor: GOLD },
});
