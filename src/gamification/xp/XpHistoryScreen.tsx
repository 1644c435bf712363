import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useToday } from '@/core/hooks/usePresentTime';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { Icon } from '@/ui/Icon';
import { List } from '@/ui/list/List';
import { SCALE } from '@/ui/motion/motion';
import { Screen } from '@/ui/screen/Screen';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  localizedFormatXpEventTime,
  localizedResolveXpEventMediaLabel,
  localizedXpEventLabel,
  localizedXpFilters,
  xpEventIconName,
  type XpFilterId,
} from './xpLabels';
import { formatXp, type XpEvent } from './xpRules';
import { getXpHistory } from './xpService';

const PAGE_SIZE = 40;

/** Every award of the member, newest first. */
export function XpHistoryScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const navigation = useNavigation();
  const [filter, setFilter] = useState<XpFilterId>('all');

  return (
    <Screen>
      <View style={styles.header}>
        <Button
          variant="link"
          icon={CHEVRON_BACK}
          label={t('xp.profile')}
          accessibilityLabel={t('xp.backToProfile')}
          scaleTo={SCALE.pressIcon}
          onPress={() => navigation.goBack()}
          style={styles.back}
          labelStyle={styles.backLabel}
        />
        <Text variant="title" heading={1} size={24}>
          {t('xp.title')}
        </Text>
        <Text size={13} weight="600" color="gray">
          {t('xp.lede')}
        </Text>
        <View role="group" aria-label={t('xp.filtersAria')} style={styles.filters}>
          {localizedXpFilters(t).map(({ id, label }) => (
            <Chip
              key={id}
              variant="tinted"
              label={label}
              accessibilityLabel={t('xp.filterLabel', { label })}
              selected={id === filter}
              onPress={() => setFilter(id)}
            />
          ))}
        </View>
      </View>
      <AwardList filter={filter} />
    </Screen>
  );
}

function AwardList({ filter }: { filter: XpFilterId }) {
  const { t } = useTranslation();
  const awards = usePagedFocusLoad(
    ({ offset }) => getXpHistory({ limit: PAGE_SIZE, offset, category: filter }),
    {
      tag: '[xp] history failed:',
      key: filter,
      gate: {},
      pageSize: PAGE_SIZE,
      idOf: (award) => award.id,
    },
  );

  if (awards.isLoading) return <Spinner fill size="large" label={t('xp.loading')} />;
  return (
    <List
      // Its rows take no focus, so the keyboard scrolls the list itself.
      tabIndex={0}
      data={awards.items}
      keyExtractor={(award) => String(award.id)}
      renderItem={({ item }) => <AwardRow award={item} />}
      ListEmptyComponent={
        awards.error === null ? (
          <EmptyState icon="flash-outline" message={t('xp.empty')} />
        ) : (
          <ErrorState
            title={t('xp.loadFailed')}
            message={awards.error}
            retryLabel={t('xp.tryAgain')}
            onRetry={awards.reload}
          />
        )
      }
      refreshing={awards.isRefreshing}
      onRefresh={awards.refresh}
      pages={awards}
      onEndReachedThreshold={0.4}
    />
  );
}

function AwardRow({ award }: { award: XpEvent }) {
  'use no memo'; // It shows local time, and the device's time zone can change.
  useToday(); // Re-renders it then.
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const media = localizedResolveXpEventMediaLabel(t, award);
  return (
    <View accessible style={styles.row}>
      <View style={styles.glyph}>
        <Icon name={xpEventIconName(award.event_type)} size={18} color="primary" />
      </View>
      <View style={styles.texts}>
        <Text size={14} weight="700" numberOfLines={1}>
          {localizedXpEventLabel(t, award.event_type)}
        </Text>
        {!!media && (
          <Text size={12} weight="600" color="gray" numberOfLines={1}>
            {media}
          </Text>
        )}
        <Text size={11} weight="600" color="gray" style={styles.time}>
          {localizedFormatXpEventTime(t, award.created_at, language)}
        </Text>
      </View>
      <Text size={14} weight="800" color="primary" latin>{`+${formatXp(award.xp)}`}</Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: { gap: spacing.xs, paddingHorizontal: spacing.lg, paddingBottom: spacing.sm },
    back: { alignSelf: 'flex-start', gap: 2, marginVertical: spacing.sm, marginStart: -4 },
    backLabel: { fontSize: 13, fontWeight: '700' },
    filters: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginTop: spacing.md },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingVertical: 14,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
    },
    glyph: {
      width: 36,
      height: 36,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: 18,
      backgroundColor: colors.card,
    },
    texts: { flex: 1, gap: 2 },
    time: { opacity: 0.85 },
  });
