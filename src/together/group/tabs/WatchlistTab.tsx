import { View, StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useTranslation } from '@/i18n/useTranslation';
import type { GroupPage } from '@/together/group/useGroupPage';
import type { ItemMoves } from '@/together/group/useItemMoves';
import { getSurfaces, layout } from '@/together/layout';
import type { GroupItem } from '@/together/service/groupRecords';
import { localizedMediaKind } from '@/together/texts/groupTexts';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { useInSteps } from '@/ui/list/useInSteps';
import { Poster } from '@/ui/pictures/Poster';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { RemoveItemButton } from './PosterStrip';

type Props = { page: GroupPage; moves: ItemMoves; onSuggest: () => void };

/** The group's titles by stage, with the moves that the viewer may make. */
export function WatchlistTab({ page, moves, onSuggest }: Props) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const rows = { page, moves };
  return (
    <>
      {page.isActiveMember && (
        <Button
          variant="outline"
          color="primary"
          label={t('together.group.suggest.title')}
          onPress={onSuggest}
          style={surfaces.accent}
        />
      )}
      {page.currentItem && (
        <WatchlistSection
          {...rows}
          title={t('together.group.watchlist.currentlyWatching')}
          items={[page.currentItem]}
        />
      )}
      <WatchlistSection
        {...rows}
        title={t('together.group.watchlist.upNext')}
        items={page.upNextItems}
        emptyText={t('together.group.watchlist.nothingQueued')}
      />
      <WatchlistSection
        {...rows}
        title={t('together.group.watchlist.savedForLater')}
        items={page.suggestedItems}
        emptyText={t('together.group.watchlist.noSavedPicks')}
      />
      <WatchlistSection
        {...rows}
        title={t('together.group.watchlist.completed')}
        items={page.completedItems}
        emptyText={t('together.group.watchlist.nothingCompleted')}
      />
    </>
  );
}

type RowProps = Pick<Props, 'page' | 'moves'>;
type SectionProps = RowProps & { title: string; items: GroupItem[]; emptyText?: string };

function WatchlistSection({ title, items, emptyText, ...row }: SectionProps) {
  const shown = useInSteps(items);
  return (
    <View>
      <SectionHeader title={title} />
      <View style={layout.tightStack}>
        {!items.length && <Text color="gray">{emptyText}</Text>}
        {shown.map((item) => (
          <TitleRow key={item.id} item={item} {...row} />
        ))}
      </View>
    </View>
  );
}

function TitleRow({ item, page, moves }: RowProps & { item: GroupItem }) {
  const { t } = useTranslation();
  const surfaces = useStyles(getSurfaces);
  const isPick = item.status === 'suggested';
  const hint = item.title ?? undefined;
  return (
    <View style={[surfaces.tile, layout.row]}>
      <Poster uri={posterUrl(item.poster_path, 'w92')} width={38} radius={6} />
      <View accessible style={layout.texts}>
        <Text weight="700" numberOfLines={1}>
          {item.title}
        </Text>
        <Text variant="caption" color="gray">
          {localizedMediaKind(t, item.media_type)}
        </Text>
      </View>
      {page.canManage && item.status === 'candidate' && (
        <IconButton
          icon="ellipsis-horizontal"
          label={t('together.group.header.more')}
          accessibilityHint={hint}
          color="gray"
          onPress={() => moves.onUpNextAction(item)}
        />
      )}
      {page.canManage && (isPick || item.status === 'completed') && (
        <Button
          variant="link"
          size="small"
          label={t(`together.group.watchlist.${isPick ? 'queue' : 'queueAgain'}`)}
          accessibilityHint={hint}
          onPress={() => moves.onQueueItem(item)}
        />
      )}
      {page.removablePicks.includes(item) && (
        <RemoveItemButton
          item={item}
          onPress={() => moves.onRemoveOwnSuggestion(item)}
          style={styles.remove}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ remove: { marginStart: spacing.sm } });
