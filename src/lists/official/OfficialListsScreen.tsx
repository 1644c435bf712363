import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { CardSkeletons } from '@/lists/ListRow';
import { BlurCircleButton } from '@/ui/BlurCircleButton';
import { ErrorState } from '@/ui/ErrorState';
import { Icon } from '@/ui/Icon';
import { useScreenTopInset } from '@/ui/insets';
import { ScrollPage } from '@/ui/List';
import { Screen } from '@/ui/Screen';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme';

import { OfficialHubCard } from './OfficialHubCard';
import { getOfficialHubsLocalized } from './officialHubs';
import { useOfficialLists } from './useOfficialLists';

/** One card for each hub that has lists. */
export function OfficialListsScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const top = useScreenTopInset();
  const { groups, isLoading, error, reload } = useOfficialLists();

  function renderHubs() {
    if (isLoading) return <CardSkeletons count={5} height={86} />;
    if (error) return <ErrorState message={error} onRetry={reload} />;
    return getOfficialHubsLocalized(t)
      .filter((hub) => groups[hub.key].length > 0)
      .map((hub) => (
        <OfficialHubCard
          key={hub.key}
          hub={hub}
          lists={groups[hub.key]}
          onPress={() => navigation.navigate('OfficialCategory', { hubKey: hub.key })}
        />
      ));
  }

  return (
    <Screen>
      <BlurCircleButton
        icon={CHEVRON_BACK}
        accessibilityLabel={t('common.back')}
        onPress={() => navigation.goBack()}
        style={[styles.back, { top }]}
      />
      <ScrollPage contentContainerStyle={styles.page}>
        <View style={styles.hero}>
          <View style={styles.title}>
            <Text variant="title" heading={1}>
              {t('officialHub.title')}
            </Text>
            <Icon name="checkmark-circle" color="primary" />
          </View>
          <Text size={12.5} color="gray" align="center" style={styles.subtitle}>
            {t('officialHub.subtitle')}
          </Text>
        </View>
        {renderHubs()}
      </ScrollPage>
    </Screen>
  );
}

const styles = StyleSheet.create({
  back: { position: 'absolute', start: spacing.lg, zIndex: 1 },
  page: { gap: spacing.md, paddingTop: 6 },
  hero: {
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.xl,
    paddingBottom: spacing.sm,
  },
  title: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  subtitle: { lineHeight: 19 },
});
