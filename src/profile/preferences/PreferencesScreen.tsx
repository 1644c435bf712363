import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { settings } from '@/core/settings';
import { isIranBuild } from '@/i18n/locales';
import type { TextKey } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { textLink } from '@/platform/textLink';
import type { IconName } from '@/ui/iconName';
import { GroupedList, type GroupedListItem } from '@/ui/list/GroupedList';
import { ScrollPage } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { LanguagePicker } from './LanguagePicker';
import { PrivacyConsentGate } from './PrivacyConsentGate';
import { type PreferenceName, usePreferences } from './usePreferences';

export function PreferencesScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { values, isLoading, change } = usePreferences();
  const [isDisclosureOpen, setDisclosureOpen] = useState(false);
  useEffect(() => navigation.setOptions({ title: t('preferences.title') }), [navigation, t]);

  if (isLoading) {
    return (
      <Screen>
        <Spinner fill />
      </Screen>
    );
  }

  const toggle = (name: PreferenceName, label: TextKey, icon: IconName): GroupedListItem => ({
    key: name,
    label: t(label),
    icon,
    control: 'switch',
    switchValue: values[name],
    onSwitchChange: (isOn) => change(name, isOn),
  });
  const state = (isOn: boolean) => (isOn ? 'On' : 'Off');
  return (
    <Screen>
      <ScrollPage contentContainerStyle={styles.page}>
        <View style={styles.block}>
          <Text variant="title" heading={1}>
            {t('preferences.title')}
          </Text>
          <Text size={12.5} color="gray" style={styles.lead}>
            {t('preferences.lead')}
          </Text>
        </View>
        {isIranBuild() && <LanguagePicker />}
        <Section
          title="preferences.sections.showsCategories"
          items={[
            toggle('show_anime_category', 'preferences.labels.anime', 'happy-outline'),
            toggle('show_kdrama_category', 'preferences.labels.kdrama', 'film-outline'),
          ]}
          hints={[
            `preferences.hints.categories${state(values.show_anime_category || values.show_kdrama_category)}`,
          ]}
        />
        <Section
          title="preferences.sections.navigation"
          items={[toggle('show_together_tab', 'preferences.labels.togetherTab', 'people-outline')]}
          hints={[`preferences.hints.together${state(values.show_together_tab)}`]}
        />
        <Section
          title="preferences.sections.home"
          items={[toggle('show_mood_card', 'preferences.labels.moodCard', 'happy-outline')]}
          hints={[`preferences.hints.moodCard${state(values.show_mood_card)}`]}
        />
        <Section
          title="preferences.sections.watching"
          items={[
            toggle(
              'quickFeedback',
              'preferences.labels.quickFeedback',
              'chatbubble-ellipses-outline',
            ),
            toggle('share_watching_now', 'preferences.rows.shareWatchingNow', 'radio-outline'),
          ]}
          hints={[
            `preferences.hints.quickFeedback${state(values.quickFeedback)}`,
            `preferences.hints.shareWatchingNow${state(values.share_watching_now)}`,
          ]}
        />
        <Section
          title="preferences.sections.episodes"
          items={[
            toggle(
              'unlock_all_episodes',
              'preferences.labels.unlockAllEpisodes',
              'lock-open-outline',
            ),
          ]}
          hints={[`preferences.hints.unlock${state(values.unlock_all_episodes)}`]}
        />
        <Section
          title="preferences.sections.privacy"
          items={[
            {
              key: 'privacy',
              label: t('preferences.labels.privacyData'),
              icon: 'shield-checkmark-outline',
              onPress: () => setDisclosureOpen(true),
            },
          ]}
        />
        <Sources />
      </ScrollPage>
      <PrivacyConsentGate visible={isDisclosureOpen} onClose={() => setDisclosureOpen(false)} />
    </Screen>
  );
}

type SectionProps = { title: TextKey; items: GroupedListItem[]; hints?: TextKey[] };

function Section({ title, items, hints = [] }: SectionProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.block}>
      <GroupedList title={t(title)} items={items} />
      {hints.map((hint) => (
        <Text key={hint} size={12} color="gray" style={styles.hint}>
          {t(hint)}
        </Text>
      ))}
    </View>
  );
}

/** The sources ask to be named, and TVmaze also for a link. */
function Sources() {
  const { t } = useTranslation();
  const [before, after] = t('preferences.hints.sources').split('TVmaze');
  return (
    <Text size={12} color="gray" style={[styles.hint, styles.sources]}>
      {before}
      <Text color="primary" style={styles.link} {...textLink(settings.tvmazeWebBaseUrl)}>
        TVmaze
      </Text>
      {after}
    </Text>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.xl, paddingTop: spacing.lg },
  block: { gap: spacing.sm },
  lead: { lineHeight: 19 },
  hint: { lineHeight: 18, paddingHorizontal: spacing.xs },
  // Above the fade behind the tab bar.
  sources: { paddingBottom: 40 },
  link: { textDecorationLine: 'underline' },
});
