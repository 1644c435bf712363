import type { ReactNode } from 'react';
import { View, StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { layout } from '@/together/layout';
import { ScrollPage } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Props = { step: 1 | 2; children: ReactNode };

/** The frame of the two steps of creating a group. */
export function SetupPage({ step, children }: Props) {
  const { t } = useTranslation();
  const texts = step === 1 ? 'together.create' : 'together.group.customize';
  return (
    <Screen>
      <ScreenHeader centered title={t(`${texts}.navTitle`)} />
      <View style={styles.step}>
        <ProgressBar progress={step / 2} height={4} />
        <Text variant="caption" color="gray" align="center">
          {t(`${texts}.step`)}
        </Text>
      </View>
      <ScrollPage contentContainerStyle={layout.sections}>
        <View style={styles.titles}>
          <Text variant="title" heading={2}>
            {t(`${texts}.title`)}
          </Text>
          <Text color="gray">{t(`${texts}.subtitle`)}</Text>
        </View>
        {children}
      </ScrollPage>
    </Screen>
  );
}

export function SetupSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={layout.tightStack}>
      <Text size={14.5} weight="800" heading={3}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  step: { width: '42%', alignSelf: 'center', gap: 6, marginBottom: spacing.md },
  titles: { gap: spacing.xs },
});
