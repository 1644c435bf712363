import { useNavigation } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';

import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { BlurCircleButton } from '@/ui/controls/BlurCircleButton';
import { useScreenTopInset } from '@/ui/screen/insets';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { darkColors, spacing } from '@/ui/theme/theme';
import { AlwaysDark } from '@/ui/theme/ThemeProvider';

type Props = ViewProps & {
  /** Fills the hero behind everything else. */
  picture: ReactNode;
  /** The opacity of black at the top and at the first of `stops`; the second is where it is opaque. */
  shades?: [number, number];
  stops?: [number, number];
  /** Opposite the back button. */
  action?: ReactNode;
};

/** The top of a collection's, company's or person's page. Dark in both themes, for its white texts. */
export function CatalogHero(props: Props) {
  const { picture, shades = [0.3, 0.55], stops = [0.6, 1], action, children, ...view } = props;
  const { t } = useTranslation();
  const navigation = useNavigation();
  const paddingTop = useScreenTopInset();
  return (
    <AlwaysDark>
      <View {...view} style={[styles.hero, { paddingTop }, view.style]}>
        <View style={styles.picture}>{picture}</View>
        <LinearGradient
          colors={[`rgba(0,0,0,${shades[0]})`, `rgba(0,0,0,${shades[1]})`, darkColors.bg]}
          locations={[0, ...stops]}
          style={styles.layer}
        />
        <View style={styles.bar}>
          <BlurCircleButton
            icon={CHEVRON_BACK}
            iconSize={22}
            accessibilityLabel={t('common.back')}
            onPress={() => navigation.goBack()}
          />
          {action}
        </View>
        <View style={styles.content}>{children}</View>
      </View>
    </AlwaysDark>
  );
}

/** Stands in for a page whose subject is still loading or could not be loaded. */
export function HeroPagePlaceholder(props: {
  isLoading: boolean;
  failure: string;
  onRetry: () => void;
}) {
  return (
    <Screen>
      {props.isLoading ? (
        <Spinner color="ink" style={styles.spinner} />
      ) : (
        <>
          <ScreenHeader />
          <ErrorState message={props.failure} onRetry={props.onRetry} />
        </>
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  hero: {
    justifyContent: 'space-between',
    gap: spacing.lg,
    overflow: 'hidden',
    padding: spacing.lg,
    backgroundColor: darkColors.bg,
  },
  // Slightly shorter than the gradient over it, or rounding would leave a visible line.
  picture: {
    ...StyleSheet.absoluteFill,
    bottom: 2,
    overflow: 'hidden',
    backgroundColor: darkColors.cardAlt,
    pointerEvents: 'none',
  },
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  bar: { flexDirection: 'row', justifyContent: 'space-between' },
  content: { gap: spacing.sm },
  spinner: { marginTop: 80 },
});
