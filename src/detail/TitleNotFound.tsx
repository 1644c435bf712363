import { useNavigation } from '@react-navigation/native';
import { StyleSheet } from 'react-native';

import { Screen } from '@/ui/screen/Screen';
import { EmptyState } from '@/ui/states/EmptyState';

type Props = { text: string; goBackLabel: string };

/** What a title page shows when its route names no title. */
export function TitleNotFound({ text, goBackLabel }: Props) {
  const navigation = useNavigation();
  return (
    <Screen edgeToEdge style={styles.page}>
      <EmptyState
        icon="alert-circle-outline"
        iconSize={28}
        message={text}
        action={{ label: goBackLabel, onPress: () => navigation.goBack() }}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({ page: { justifyContent: 'center' } });
