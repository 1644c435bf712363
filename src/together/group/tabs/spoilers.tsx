import { StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';

/** The activity entries and feedback rows that the viewer has uncovered since the page opened. */
export type Spoilers = { revealedIds: string[]; onReveal: (id: string) => void };

/** `about` tells the link from its neighbours. */
export function RevealLink({ about, onPress }: { about: string; onPress: () => void }) {
  const { t } = useTranslation();
  return (
    <Button
      variant="link"
      size="small"
      label={t('together.group.overview.reveal')}
      accessibilityHint={about}
      onPress={onPress}
      style={styles.link}
    />
  );
}

const styles = StyleSheet.create({ link: { alignSelf: 'flex-start' } });
