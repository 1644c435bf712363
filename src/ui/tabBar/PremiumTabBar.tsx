import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { LinearGradient } from 'expo-linear-gradient';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Extrapolation, interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '@/i18n/useTranslation';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { navTokens } from './navTokens';
import { SearchFAB } from './SearchFAB';
import { useTabBarScrollContext } from './TabBarScrollProvider';
import { TabButton } from './TabButton';
import { backToFirstScreen, shownScreen, type TabRoute } from './tabPress';
import {
  SCREENS_WITH_FOOTER,
  SCREENS_WITHOUT_TAB_BAR,
  SEARCH_TAB,
  TAB_ACCESSIBILITY_KEYS,
  TAB_BAR_BOTTOM_OFFSET,
  TAB_BAR_HEIGHT,
} from './tabs';

const SCROLL_FADE_START = 0;
const SCROLL_FADE_END = 60;
const SCROLL_FADE_MIN_OPACITY = 0.5;

type Props = Pick<BottomTabBarProps, 'state' | 'navigation'> & {
  /** A tab that has no button, although links still open it. */
  hiddenTab?: string;
};

/** The floating tab bar; screens extend beneath it and pad their content with `useTabBarInset`. */
export const PremiumTabBar = memo(function PremiumTabBar({ state, navigation, hiddenTab }: Props) {
  const { t } = useTranslation();
  const nav = navTokens(useTheme().mode);
  const { bottom } = useSafeAreaInsets();
  const scroll = useTabBarScrollContext();
  const scrollY = scroll?.scrollY;
  const scrollFade = useAnimatedStyle(() => ({
    opacity: interpolate(
      scrollY?.get() ?? 0,
      [SCROLL_FADE_START, SCROLL_FADE_END],
      [1, SCROLL_FADE_MIN_OPACITY],
      Extrapolation.CLAMP,
    ),
  }));

  const open = state.routes[state.index];
  if (!open || SCREENS_WITHOUT_TAB_BAR.includes(shownScreen(open) ?? '')) return null;

  const pressTab = (route: TabRoute) => {
    const press = { type: 'tabPress', target: route.key, canPreventDefault: true } as const;
    if (navigation.emit(press).defaultPrevented) return;
    const back = backToFirstScreen(state, route);
    if (route.key !== open.key) {
      if (back?.type === 'RESET') navigation.dispatch(back);
      navigation.navigate(route.name);
    } else if (back) {
      navigation.dispatch(back);
    } else {
      scroll?.scrollToTop(route.name);
    }
  };
  const pressSearch = () => {
    const back = open.name === SEARCH_TAB && backToFirstScreen(state, open);
    if (back) navigation.dispatch(back);
    else navigation.navigate(SEARCH_TAB);
  };

  const tabs = state.routes.filter(({ name }) => name !== SEARCH_TAB && name !== hiddenTab);
  const fadeHeight = SCREENS_WITH_FOOTER.includes(shownScreen(open) ?? '') ? 88 : 150;
  return (
    <View style={[styles.fade, { height: fadeHeight + bottom }]}>
      <LinearGradient
        colors={[nav.fadeStart, nav.fadeMid, nav.fadeEnd]}
        style={[StyleSheet.absoluteFill, styles.untouchable]}
      />
      <View role="navigation" style={[styles.row, { bottom: TAB_BAR_BOTTOM_OFFSET + bottom }]}>
        <Animated.View
          style={[
            styles.bar,
            { backgroundColor: nav.surface, borderColor: nav.border },
            scrollFade,
          ]}
        >
          <View style={[StyleSheet.absoluteFill, { backgroundColor: nav.overlay }]} />
          <View style={[styles.tabs, { gap: tabs.length >= 5 ? 14 : 22 }]}>
            {tabs.map((route) => (
              <TabButton
                key={route.key}
                route={route}
                focused={route.key === open.key}
                onPress={() => pressTab(route)}
                nav={nav}
                accessibilityLabel={t(TAB_ACCESSIBILITY_KEYS[route.name] ?? 'nav.home')}
              />
            ))}
          </View>
        </Animated.View>
        <SearchFAB onPress={pressSearch} nav={nav} accessibilityLabel={t('nav.search')} />
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'box-none' },
  untouchable: { pointerEvents: 'none' },
  row: {
    position: 'absolute',
    left: 18,
    right: 18,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    pointerEvents: 'box-none',
  },
  bar: {
    flex: 1,
    height: TAB_BAR_HEIGHT,
    borderRadius: TAB_BAR_HEIGHT / 2,
    borderWidth: 1,
    overflow: 'hidden',
    elevation: 14,
  },
  tabs: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
});
