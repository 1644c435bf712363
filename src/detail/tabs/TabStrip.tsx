/*
 * Draws a title's tabs as a horizontally scrolling row and reports presses. The strip holds no
 * state: the parent passes the active tab in and must change it after onSelect, or the highlight
 * stays where it was.
 */
import { ScrollView, StyleSheet, Text } from 'react-native';

import type { TitleTab } from '@/detail/titlePage';
import { useTranslation } from '@/i18n/useTranslation';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import type { ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

/**
 * Each tab doubles as its React key, so the list must not hold duplicates. The array's order is
 * the order on screen.
 */
type Props = { tabs: TitleTab[]; active: TitleTab; onSelect: (tab: TitleTab) => void };

/** The tabs of a title page. */
export function TabStrip({ tabs, active, onSelect }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      accessibilityLabel={t('showDetail.tabs.aria')}
      style={styles.strip}
      contentContainerStyle={styles.tabs}
    >
      {tabs.map((tab) => {
        // If the active tab is missing from the list, no tab is marked.
        const isActive = tab === active;
        return (
          <PressableScale
            key={tab}
            accessibilityRole="tab"
            accessibilityState={{ selected: isActive }}
            scaleTo={SCALE.pressIcon}
            onPress={() => onSelect(tab)}
            style={[styles.tab, isActive && styles.activeTab]}
          >
            <Text style={[styles.label, isActive && styles.activeLabel]}>
              {t(`showDetail.tabs.${tab}`)}
            </Text>
          </PressableScale>
        );
      })}
    </ScrollView>
  );
}

/**
 * Every tab has the same 2.5 bottom border, transparent until active, so selecting one doesn't
 * shift its label. flexGrow 0 stops the ScrollView from filling spare height.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    strip: {
      flexGrow: 0,
      marginTop: 24,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.border,
    },
    tabs: { gap: 22, paddingHorizontal: 16 },
    tab: {
      paddingTop: 8,
      paddingBottom: 9,
      borderBottomWidth: 2.5,
      borderBottomColor: 'transparent',
    },
    activeTab: { borderBottomColor: colors.ink },
    label: { fontSize: 14, lineHeight: 20, fontWeight: '700', color: colors.gray },
    activeLabel: { color: colors.ink },
  });
