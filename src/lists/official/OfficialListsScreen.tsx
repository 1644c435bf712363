import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { CardSkeletons } from '@/lists/ListRow';
import { Icon } from '@/ui/Icon';
import { ScrollPage } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { OfficialHubCards } from './OfficialHubCard';
import { useOfficialLists } from './useOfficialLists';

export function OfficialListsScreen() {
  const { t } = useTranslation();
  const { groups, isLoading, error, reload } = useOfficialLists();

  function renderHubs() {
    if (isLoading) return <CardSkeletons count={5} height={86} />;
    if (error) return <ErrorState color="danger" message={error} onRetry={reload} />;
    return <OfficialHubCards groups={groups} />;
  }

  return (
    <Screen>
      <ScreenHeader title={t('officialHub.title')} />
      <ScrollPage contentContainerStyle={styles.page}>
        <View style={styles.lede}>
          <Icon name="checkmark-circle" color="primary" />
          <Text size={12.5} color="gray" style={styles.subtitle}>
            {t('officialHub.subtitle')}
          </Text>
        </View>
        {renderHubs()}
      </ScrollPage>
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md },
  lede: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  subtitle: { flex: 1, lineHeight: 19 },
});
