import Ionicons from '@expo/vector-icons/Ionicons';
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { centerInStrip } from '@/platform/centerInStrip';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

type Props = {
  seasons: { number: number; isComplete: boolean }[];
  selected: number;
  disabled: boolean;
  onSelect: (season: number) => void;
};

/** One pill per season; a complete one has a check. */
export function SeasonTabs({ seasons, selected, disabled, onSelect }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const strip = useRef<ScrollView>(null);
  const [first] = useState(selected);
  return (
    <ScrollView
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      accessibilityLabel={t('showDetail.jumpSheet.seasonsAria')}
      style={styles.strip}
      contentContainerStyle={styles.tabs}
    >
      {seasons.map(({ number, isComplete }) => {
        const isSelected = number === selected;
        return (
          <PressableScale
            key={number}
            accessibilityRole="tab"
            accessibilityState={{ selected: isSelected }}
            disabled={disabled}
            onLayout={number === first ? (event) => centerInStrip(strip.current, event) : undefined}
            onPress={() => onSelect(number)}
            style={[styles.tab, isSelected && styles.selected]}
          >
            {isComplete && (
              <Ionicons
                name="checkmark-circle"
                size={14}
                color={isSelected ? colors.onPrimary : colors.primary}
              />
            )}
            <Text style={[styles.label, isSelected && styles.selectedLabel]}>
              {t('showDetail.jumpSheet.season', { number })}
            </Text>
          </PressableScale>
        );
      })}
    </ScrollView>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    strip: { flexGrow: 0, flexShrink: 0 },
    tabs: { gap: spacing.sm, paddingHorizontal: spacing.lg, paddingVertical: spacing.xs },
    tab: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 5,
      height: 36,
      paddingHorizontal: spacing.md + 2,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primary },
    label: { fontSize: 13, fontWeight: '700', color: colors.ink },
    selectedLabel: { color: colors.onPrimary },
  });
