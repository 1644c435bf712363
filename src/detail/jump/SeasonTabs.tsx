import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { centerInStrip } from '@/platform/centerInStrip';
import { Chip } from '@/ui/controls/Chip';
import { Icon } from '@/ui/Icon';
import { Rail } from '@/ui/list/Rail';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

type Props = {
  seasons: { number: number; isComplete: boolean }[];
  selected: number;
  disabled: boolean;
  onSelect: (season: number) => void;
};

/** One pill per season; a complete one has a check. */
export function SeasonTabs({ seasons, selected, disabled, onSelect }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const strip = useRef<ScrollView>(null);
  const [first] = useState(selected);
  return (
    <Rail
      ref={strip}
      role="tablist"
      aria-label={t('showDetail.jumpSheet.seasonsAria')}
      gap={spacing.sm}
      contentContainerStyle={styles.tabs}
    >
      {seasons.map(({ number, isComplete }) => {
        const isSelected = number === selected;
        return (
          <Chip
            key={number}
            accessibilityRole="tab"
            label={t('showDetail.jumpSheet.season', { number })}
            selected={isSelected}
            disabled={disabled}
            height={36}
            leading={
              isComplete && (
                <Icon
                  name="checkmark-circle"
                  size={14}
                  color={isSelected ? 'onPrimary' : 'primary'}
                />
              )
            }
            onLayout={
              number === first
                ? (event) => centerInStrip(strip.current, event.nativeEvent)
                : undefined
            }
            onPress={() => onSelect(number)}
            style={styles.tab}
            labelStyle={[styles.label, !isSelected && styles.idleLabel]}
          />
        );
      })}
    </Rail>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    tabs: { paddingVertical: spacing.xs },
    tab: { gap: 5, paddingHorizontal: spacing.md + 2 },
    label: { fontSize: 13, fontWeight: '700' },
    idleLabel: { color: colors.ink },
  });
