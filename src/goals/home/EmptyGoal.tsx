import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, G, Path } from 'react-native-svg';

import { GoalPrimaryButton } from '@/goals/GoalFooter';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { Button } from '@/ui/controls/Button';
import { ScrollPage } from '@/ui/list/List';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

export function EmptyGoal() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <ScrollPage inset={spacing.xl} contentContainerStyle={styles.page}>
      <TargetIllustration />
      <View style={styles.texts}>
        <Text variant="title" size={20} align="center" heading={2}>
          {t('goals.home.emptyTitle')}
        </Text>
        <Text size={14.5} color="gray" align="center" style={styles.subtitle}>
          {t('goals.home.emptySubtitle')}
        </Text>
      </View>
      <GoalPrimaryButton
        label={t('goals.common.newGoal')}
        onPress={() => navigation.navigate('CreateGoalType')}
      />
      <Button
        variant="link"
        label={t('goals.common.learnMore')}
        onPress={() => showDialog(t('goals.home.learnMoreTitle'), t('goals.home.learnMoreBody'))}
      />
    </ScrollPage>
  );
}

function TargetIllustration() {
  const { primary } = useTheme().colors;
  return (
    <Svg width={180} height={180} style={styles.drawing}>
      <Circle cx={90} cy={90} r={90} fill={primary} opacity={0.08} />
      <G fill="none" stroke={primary} strokeWidth={4} strokeLinecap="round" strokeLinejoin="round">
        <Circle cx={90} cy={90} r={56} opacity={0.35} />
        <Circle cx={90} cy={90} r={37} opacity={0.65} />
        <Circle cx={90} cy={90} r={18} />
        <Path d="M90 90l42-42" />
        <Path d="M124 56V44l10-10v12h12l-10 10z" fill={primary} />
      </G>
    </Svg>
  );
}

const styles = StyleSheet.create({
  page: { justifyContent: 'center', gap: spacing.xl },
  drawing: { alignSelf: 'center' },
  texts: { gap: spacing.sm },
  subtitle: { lineHeight: 22 },
});
