import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';

import { useAppReady } from '@/core/appReady';
import { useFocusLoad } from '@/core/useFocusLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { loadHomeTasteState } from '@/taste/homeTaste';
import { HomeTasteCard } from '@/taste/HomeTasteCard';
import { OptionRow } from '@/ui/OptionRow';

import { PlainScreen } from './PlainScreen';

/** Placeholder for Home; like Home, it dismisses the launch overlay and leads to the inbox. */
export function HomePlainScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { markHomeReady } = useAppReady();
  useEffect(markHomeReady, [markHomeReady]);
  const taste = useFocusLoad(loadHomeTasteState);
  return (
    <PlainScreen>
      <HomeTasteCard state={taste.data} />
      <OptionRow
        icon="notifications-outline"
        label={t('notifications.title')}
        chevron
        onPress={() => navigation.navigate('NotificationCenter')}
      />
    </PlainScreen>
  );
}
