import { useNavigation } from '@react-navigation/native';

import { useTranslation } from '@/i18n/useTranslation';
import type { ListItemRecord } from '@/lists/service/records';
import { type DialogButton, showDialog } from '@/platform/dialog';
import { usePlanToggle } from '@/tracking/usePlanToggle';
import type { ShowToast } from '@/ui/states/useToast';

import type { ListDetail } from './useListDetail';

/** What can be done with one title of a list. Returns a function that gives a cell its props. */
export function useTitleActions({ list, remove }: ListDetail, showToast: ShowToast) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const plan = usePlanToggle((outcome, title) => {
    if (outcome === 'addFailed') showToast(t('listDetail.errors.add'));
    else if (outcome === 'removeFailed') showToast(t('listDetail.errors.update'));
    else showToast(t(`listDetail.planToWatch.${outcome}`, { title }));
  });

  return (item: ListItemRecord) => {
    const { tmdbId, mediaType, title, posterPath } = item;
    const isTracked = plan.isTracked(item);
    const onToggle = () => void (tmdbId && plan.toggle({ ...item, tmdbId }));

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

    return { isTracked, isToggling: plan.isToggling(item), onOpen, onToggle, onMenu };
  };
}
