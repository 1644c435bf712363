import { StyleSheet, View } from 'react-native';

import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { IconTile } from '@/ui/pictures/IconTile';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

declare global {
  interface RouteParams {
    ComingSoon: { title?: string } | undefined;
  }
}

/** Stands in for a feature that is not open yet. */
export function ComingSoonScreen() {
  const { t } = useTranslation();
  const title = useRouteParams('ComingSoon')?.title || t('comingSoonPage.defaultTitle');
  return (
    <Screen>
      <ScreenHeader />
      <View style={styles.body}>
        <IconTile icon="construct-outline" size={76} iconSize={32} round />
        <Text variant="title" heading={1} align="center" style={styles.title}>
          {title}
        </Text>
        <Text color="gray" align="center">
          {t('comingSoonPage.subtitle')}
        </Text>
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  body: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.xl,
    paddingBottom: 140,
  },
  title: { marginTop: spacing.sm },
});
