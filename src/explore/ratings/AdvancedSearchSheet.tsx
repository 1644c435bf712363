import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  type AdvancedFilters,
  applyPickerValue,
  EMPTY_ADVANCED_FILTERS,
  type FilterKey,
  type FilterValue,
  formatAdvancedValue,
  GENRE_PRESETS,
  hasAdvancedFilters,
  IMDB_SCORE_PRESETS,
  LETTERBOXD_PRESETS,
  MEDIA_FILTERS,
  METACRITIC_PRESETS,
  RT_SCORE_PRESETS,
  VOTE_PRESETS,
  yearChoices,
} from './advancedFilters';

const SECTIONS = {
  release: [
    { key: 'year', title: 'year', icon: 'calendar-outline' },
    { key: 'mediaType', title: 'type', icon: 'film-outline' },
    { key: 'genreId', title: 'genre', icon: 'color-palette-outline' },
  ],
  ratings: [
    { key: 'minImdb', title: 'imdb', icon: 'ticket-outline' },
    { key: 'minRt', title: 'rottenTomatoes', icon: 'flame-outline' },
    { key: 'minMetacritic', title: 'metacritic', icon: null },
    { key: 'minLetterboxd', title: 'letterboxd', icon: 'heart-outline' },
    { key: 'minVotes', title: 'imdbVotes', icon: 'people-outline' },
  ],
} as const;

type Filter = (typeof SECTIONS)[keyof typeof SECTIONS][number];

function pickerOptions(
  t: Translate,
  key: FilterKey,
  { mediaType }: AdvancedFilters,
): readonly { label: string; value: FilterValue }[] {
  if (key === 'mediaType') return MEDIA_FILTERS;
  if (key === 'minVotes') return VOTE_PRESETS;
  const values: FilterValue[] = {
    year: yearChoices(),
    genreId: GENRE_PRESETS.filter((genre) => !mediaType || genre[mediaType]).map(({ id }) => id),
    minImdb: IMDB_SCORE_PRESETS,
    minRt: RT_SCORE_PRESETS,
    minMetacritic: METACRITIC_PRESETS,
    minLetterboxd: LETTERBOXD_PRESETS,
  }[key];
  return [
    { label: t('explore.advanced.any'), value: null },
    ...values.map((value) => ({ label: formatAdvancedValue(key, value), value })),
  ];
}

type Props = {
  visible: boolean;
  initialFilters: AdvancedFilters;
  onApply: (filters: AdvancedFilters) => void;
  onReset: () => void;
  onClose: () => void;
};

/** Edits the filters of the ratings browse. Edits that were not applied are lost on closing. */
export function AdvancedSearchSheet({ visible, ...form }: Props) {
  const { t } = useTranslation();
  return (
    <BottomSheet visible={visible} label={t('explore.advanced.title')} onClose={form.onClose}>
      <FilterForm {...form} />
    </BottomSheet>
  );
}

function FilterForm({ initialFilters, onApply, onReset, onClose }: Omit<Props, 'visible'>) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [filters, setFilters] = useState(initialFilters);
  const [picker, setPicker] = useState<Filter | null>(null);

  return (
    <>
      <SheetHeader title={t('explore.advanced.title')} onClose={onClose} />
      <ScrollView contentContainerStyle={styles.body}>
        <Text size={12.5} color="gray">
          {t('explore.advanced.subtitle')}
        </Text>
        {(['release', 'ratings'] as const).map((section) => (
          <View key={section}>
            <Text variant="caption" color="gray" heading={3} style={styles.sectionLabel}>
              {t(`explore.advanced.${section}`)}
            </Text>
            <View style={styles.card}>
              {SECTIONS[section].map((filter, index) => (
                <View key={filter.key} style={index > 0 && styles.divided}>
                  <FilterRow
                    filter={filter}
                    value={filters[filter.key]}
                    onPress={() => setPicker(filter)}
                  />
                </View>
              ))}
            </View>
          </View>
        ))}
      </ScrollView>
      <View style={styles.footer}>
        <Button
          variant="secondary"
          icon="refresh-outline"
          label={t('explore.advanced.resetAll')}
          onPress={() => {
            setFilters(EMPTY_ADVANCED_FILTERS);
            onReset();
          }}
          style={styles.reset}
        />
        <Button
          icon="search"
          label={t('explore.advanced.showResults')}
          disabled={!hasAdvancedFilters(filters)}
          onPress={() => onApply(filters)}
          style={styles.apply}
        />
      </View>
      <BottomSheet
        visible={picker !== null}
        label={picker ? t(`explore.advanced.${picker.title}`) : ''}
        share={0.52}
        backdropLabel={t('explore.advanced.closePicker')}
        onClose={() => setPicker(null)}
      >
        {picker && (
          <ValuePicker
            filter={picker}
            filters={filters}
            onPick={(value) => {
              setFilters(applyPickerValue(filters, picker.key, value));
              setPicker(null);
            }}
            onClose={() => setPicker(null)}
          />
        )}
      </BottomSheet>
    </>
  );
}

type PickerProps = {
  filter: Filter;
  filters: AdvancedFilters;
  onPick: (value: FilterValue) => void;
  onClose: () => void;
};

/** The values of one filter. */
function ValuePicker({ filter, filters, onPick, onClose }: PickerProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const title = t(`explore.advanced.${filter.title}`);
  return (
    <>
      <SheetHeader title={title} onClose={onClose} />
      <ScrollView role="radiogroup" aria-label={title} contentContainerStyle={styles.options}>
        {pickerOptions(t, filter.key, filters).map(({ label, value }) => (
          <OptionRow
            key={label}
            accessibilityRole="radio"
            label={label}
            labelStyle={styles.optionLabel}
            selected={value === filters[filter.key]}
            onPress={() => onPick(value)}
          />
        ))}
      </ScrollView>
    </>
  );
}

function FilterRow(props: { filter: Filter; value: FilterValue; onPress: () => void }) {
  const { filter, value, onPress } = props;
  const { t } = useTranslation();
  return (
    <OptionRow
      label={t(`explore.advanced.${filter.title}`)}
      leading={filter.icon ? <Icon name={filter.icon} color="primary" /> : <MetaIcon />}
      trailing={
        <Text weight="700" color="primary" numberOfLines={1} latin>
          {formatAdvancedValue(filter.key, value)}
        </Text>
      }
      chevron
      onPress={onPress}
    />
  );
}

function MetaIcon() {
  const styles = useStyles(getStyles);
  return (
    <View aria-hidden style={styles.metaIcon}>
      <Text size={12} weight="900" color="onPrimary">
        M
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    body: { gap: spacing.md, paddingHorizontal: spacing.lg + spacing.xs },
    sectionLabel: { marginBottom: 6, textTransform: 'uppercase' },
    card: { borderRadius: radius.md, backgroundColor: colors.cardAlt },
    divided: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
    footer: {
      flexDirection: 'row',
      gap: spacing.md,
      paddingHorizontal: spacing.lg + spacing.xs,
      paddingTop: spacing.lg,
    },
    reset: { flex: 1 },
    apply: { flex: 1.4 },
    optionLabel: { writingDirection: 'ltr' },
    options: { paddingHorizontal: spacing.md },
    metaIcon: {
      width: 20,
      height: 20,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 5,
      backgroundColor: colors.primary,
    },
  });
