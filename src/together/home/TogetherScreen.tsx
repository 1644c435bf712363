import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useInitialSegment } from '@/core/hooks/useInitialSegment';
import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { DiscoverPeopleScreen } from '@/social/discover/DiscoverPeopleScreen';
import { FeedScreen } from '@/social/feed/FeedScreen';
import { AvatarStack } from '@/together/AvatarStack';
import { TOGETHER_HEADER_FACES } from '@/together/service/groupRecords';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { spacing } from '@/ui/theme/theme';

import { GroupsHome } from './GroupsHome';

const SHELL_TABS = [
  { key: 'feed', label: 'feed', tagline: 'feed' },
  { key: 'people', label: 'discover', tagline: 'discover' },
  { key: 'groups', label: 'together', tagline: 'groups' },
] as const;

type ShellTab = (typeof SHELL_TABS)[number]['key'];

declare global {
  interface RouteParams {
    TogetherHome: { initialTab?: ShellTab } | undefined;
  }
}

/** The Together tab: the feed, people to follow, and watch groups. */
export function TogetherScreen() {
  const { t } = useTranslation();
  const initialTab = useRouteParams('TogetherHome')?.initialTab;
  const [segment, setSegment] = useState(initialTab);
  const shown = SHELL_TABS.find(({ key }) => key === segment) ?? SHELL_TABS[0];

  useInitialSegment(
    SHELL_TABS.map(({ key }) => key),
    setSegment,
    'initialTab',
  );

  return (
    <Screen>
      <ScreenHeader
        large
        title={t('together.title')}
        subtitle={t(`together.taglines.${shown.tagline}`)}
      >
        {shown.key === 'groups' && (
          <AvatarStack
            uris={TOGETHER_HEADER_FACES.map((path) => posterUrl(path, 'w185'))}
            more={12}
            size={30}
          />
        )}
      </ScreenHeader>
      <SegmentedBar
        variant="capsule"
        label={t('together.title')}
        segments={SHELL_TABS.map(({ key, label }) => ({
          key,
          label: t(`together.shellTabs.${label}`),
        }))}
        value={shown.key}
        onChange={setSegment}
        style={styles.segments}
      />
      {shown.key === 'feed' && <FeedScreen />}
      {shown.key === 'people' && <DiscoverPeopleScreen />}
      {shown.key === 'groups' && <GroupsHome />}
    </Screen>
  );
}

const styles = StyleSheet.create({
  segments: { marginHorizontal: spacing.lg, marginBottom: spacing.md },
});
