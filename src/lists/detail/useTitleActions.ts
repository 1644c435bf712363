import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { catalogLibraryKey } from '@/catalog/catalogArrange';
import { useAction } from '@/core/useAction';
import { useFocusLoad } from '@/core/useFocusLoad';
import { useTranslation } from '@/i18n/useTranslation';
import type { ListItemRecord } from '@/lists/service/records';
import { type DialogButton, showDialog } from '@/platform/dialog';
import { addTitleToPlanToWatch, removeTitleFromPlanToWatch } from '@/tracking/planToWatch';
import { getTrackedKeys } from '@/tracking/trackedTitles';
import type { ShowToast } from '@/ui/useToast';

import type { ListDetail } from './useListDetail';

const keyOf = (item: ListItemRecord) => catalogLibraryKey(item.mediaType, item.tmdbId);

/** What can be done with one title of a list. Returns a function that gives a cell its props. */
export function useTitleActions(
  { list, items, itemsKey, remove }: ListDetail,
  showToast: ShowToast,
) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [trackedKeys, setTrackedKeys] = useState<ReadonlySet<string>>(new Set());
  const [togglingKey, setTogglingKey] = useState<string>();
  useFocusLoad(() => getTrackedKeys(items), {
    key: itemsKey,
    onLoad: (keys) => setTrackedKeys(keys),
  });

  const toggle = useAction(async (item: ListItemRecord) => {
    const { tmdbId, mediaType, title } = item;
    if (!tmdbId) return;
    const key = keyOf(item);
    const wasTracked = trackedKeys.has(key);
    setTogglingKey(key);
    const { ok, duplicate } = await (wasTracked
      ? removeTitleFromPlanToWatch(tmdbId, mediaType)
      : addTitleToPlanToWatch({ ...item, tmdbId }));
    setTogglingKey(undefined);
    if (!ok) return showToast(t(wasTracked ? 'listDetail.errors.update' : 'listDetail.errors.add'));
    const outcome = duplicate ? 'alreadyInLibrary' : wasTracked ? 'removedFrom' : 'added';
    setTrackedKeys((shown) => {
      const keys = new Set(shown).add(key);
      if (outcome === 'removedFrom') keys.delete(key);
      return keys;
    });
    showToast(t(`listDetail.planToWatch.${outcome}`, { title }));
  });

  return (item: ListItemRecord) => {
    const { tmdbId, mediaType, title, posterPath } = item;
    const isTracked = trackedKeys.has(keyOf(item));
    const onToggle = () => void toggle.run(item);

    function onOpen() {
      if (!tmdbId) return;
      navigation.navigate('ShowDetail', {
        item: { tmdb_id: tmdbId, media_type: mediaType, title, poster_path: posterPath },
      });
    }

    function onMenu() {
      const buttons: DialogButton[] = [
        { text: t('listDetail.actions.open'), onPress: onOpen },
        { text: t(`listDetail.planToWatch.${isTracked ? 'remove' : 'plan'}`), onPress: onToggle },
      ];
      if (list?.permissions.edit) {
        buttons.push({
          text: t('listDetail.actions.remove'),
          style: 'destructive',
          onPress: () => remove(item.id),
        });
      }
      buttons.push({ text: t('lists.cancel'), style: 'cancel' });
      showDialog(title || t('listDetail.actions.titleFallback'), undefined, buttons);
    }

    return { isTracked, isToggling: togglingKey === keyOf(item), onOpen, onToggle, onMenu };
  };
}
