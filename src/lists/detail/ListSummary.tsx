/*
 * Draws the block above a list's titles, from the record, the loaded titles and the actions it is
 * handed; it changes nothing itself. The record supplies the cover, badge, name, meta line and
 * owner, while the action flags decide whether an edit or a follow button appears. The stats card
 * below is worked out from the loaded titles, not from the record, apart from the average rating,
 * which arrives ready as text. Wording comes from the helpers in listLabels.
 */
import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { ListCoverArt } from '@/lists/ListCoverArt';
import { listOwnerName } from '@/lists/listRules';
import type { ListItemRecord, ListRecord } from '@/lists/service/records';
import { Button } from '@/ui/controls/Button';
import { touchSlop } from '@/ui/controls/controlLayout';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Card } from '@/ui/list/Card';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  computeListDetailStats,
  formatListTitleCount,
  getListDetailCountLabel,
  getListDetailYearLabel,
  getListProviderBadge,
  translateListImportBadge,
} from './listLabels';
import type { ListActions } from './useListActions';

type Props = {
  list: ListRecord;
  items: ListItemRecord[];
  /**
   * Ready to show, such as "7.0". Null and undefined are treated alike: the stats bar leaves the
   * segment out.
   */
  averageRating: string | null | undefined;
  actions: ListActions;
};

/** What stands above a list's titles: cover and name, the edit or follow button, and the stats. */
export function ListSummary({ list, items, averageRating, actions }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // An import mark in the description wins over the provider badge. A user list without such a
  // mark gets null from both, and the badge line is then not drawn.
  const badge = translateListImportBadge(t, list) ?? getListProviderBadge(list);
  // Falls back to the loaded titles just when the record's count is null or undefined; a recorded
  // 0 stays 0.
  const count = list.itemCount ?? items.length;
  const navigation = useNavigation();
  const owner = listOwnerName(list);
  const username = list.ownerUsername;
  // Parts that don't apply are false and are filtered out before joining, so no stray separator is
  // left. A user list with 12 titles shows its visibility, " · " and the count; an official one
  // shows the count alone; a count of 0 is left out.
  const meta = [
    list.sourceType === 'user' && t(`listDetail.meta.${list.visibility}`),
    count > 0 && formatListTitleCount(t, count),
  ];
  // The owner's name is shown even without a username, but the link is then disabled, since
  // PublicProfile is opened by username. Edit and follow hang on separate flags, so neither
  // button's presence depends on the other.
  return (
    <>
      <View style={styles.identity}>
        <ListCoverArt posterPaths={list.coverPosterPaths} style={styles.cover} />
        <View style={styles.texts}>
          {badge && (
            <Text size={10.5} weight="800" color="primary" numberOfLines={1} style={styles.badge}>
              {badge}
            </Text>
          )}
          <Text variant="title" size={20} heading={1} numberOfLines={2}>
            {list.title}
          </Text>
          <Text size={12.5} color="gray">
            {meta.filter(Boolean).join(' · ')}
          </Text>
          {!!owner && (
            <PressableScale
              accessibilityRole="link"
              hitSlop={touchSlop(16)}
              disabled={!username}
              onPress={() => navigation.navigate('PublicProfile', { username })}
              outerStyle={styles.owner}
            >
              <Text size={12.5} color="gray" numberOfLines={1}>
                {t('listDetail.meta.by', { owner })}
              </Text>
            </PressableScale>
          )}
        </View>
      </View>
      {actions.isEditable && (
        <Button
          variant="outline"
          size="small"
          haptic
          label={t('listDetail.actions.edit')}
          onPress={actions.edit}
        />
      )}
      {actions.canFollow && (
        <Button
          variant="outline"
          size="small"
          haptic
          label={t(list.isFollowed ? 'listDetail.actions.following' : 'listDetail.actions.follow')}
          busy={actions.isFollowBusy}
          onPress={actions.toggleFollow}
          style={list.isFollowed && styles.following}
        />
      )}
      <StatsBar items={items} averageRating={averageRating} />
    </>
  );
}

/**
 * Counts the loaded titles, so its number can differ from the meta line: 3 films and 5 series give
 * "5" here and 8 titles above.
 */
function StatsBar({ items, averageRating }: Pick<Props, 'items' | 'averageRating'>) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const stats = computeListDetailStats(items);
  // Drops segments without a value, such as a missing average or a list with no known years. The
  // count is turned into a string first because "0" passes the filter where the number 0 would
  // not, so an empty list keeps its first segment.
  const segments = [
    { value: String(stats.countValue), label: getListDetailCountLabel(t, stats) },
    { value: averageRating, label: t('listDetail.stats.avgRating') },
    { value: stats.yearRange, label: getListDetailYearLabel(t, stats) },
  ].filter(({ value }) => value);
  // Segments are keyed by label, so the labels shown together must differ. The divider sits at the
  // start edge of each segment after the first; it is positioned absolutely and takes no width
  // from the equal columns.
  return (
    <Card role="group" aria-label={t('listDetail.stats.aria')} style={styles.stats}>
      {segments.map(({ value, label }, index) => (
        <View key={label} accessible style={styles.segment}>
          {index > 0 && <View style={styles.divider} />}
          <Text variant="section" align="center" latin>
            {value}
          </Text>
          <Text variant="caption" color="gray" align="center">
            {label}
          </Text>
        </View>
      ))}
    </Card>
  );
}

/**
 * A function of the palette, so that the border colours follow the theme. The card's horizontal
 * padding is zero to let the segments divide its full width evenly.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    owner: { alignSelf: 'flex-start' },
    identity: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    cover: { width: 72, height: 72, borderRadius: radius.md },
    texts: { flex: 1, gap: 2 },
    badge: { textTransform: 'uppercase', letterSpacing: 0.6 },
    following: { borderColor: colors.primary },
    stats: { flexDirection: 'row', paddingHorizontal: 0, paddingVertical: spacing.md },
    segment: { flex: 1, gap: 2 },
    divider: {
      position: 'absolute',
      start: 0,
      top: 0,
      bottom: 0,
      width: 1,
      backgroundColor: colors.border,
    },
  });
