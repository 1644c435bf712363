import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { RecentSearchRow } from '@/explore/search/ResultRows';
import type { ResultOpener } from '@/explore/useOpenResult';
import { useTranslation } from '@/i18n/useTranslation';
import { OfficialHubCard, OfficialHubCards } from '@/lists/official/OfficialHubCard';
import { groupOfficialListsByHub } from '@/lists/official/officialHubs';
import { Button } from '@/ui/controls/Button';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { ErrorState } from '@/ui/states/ErrorState';
import { spacing } from '@/ui/theme/theme';

import { ServiceRail } from './ServiceRail';
import type { BrowseLists } from './useBrowseLists';

const RECENT_COLLAPSED = 5;
const RAILS = ['streaming', 'networks', 'studios'] as const;

/** What Explore offers while nothing is searched for. */
export function BrowseContent({ lists, opener }: { lists: BrowseLists; opener: ResultOpener }) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { official, publicCount, rails } = lists;
  const lacksRail = !rails.isLoading && RAILS.some((rail) => !rails.data?.[rail]);
  return (
    <View style={styles.sections}>
      {opener.recentEntries.length > 0 && <RecentSearches opener={opener} />}
      <View style={styles.cards}>
        <SectionHeader title={t('explore.hubs.popularOfficial')} style={styles.heading} />
        <OfficialHubCards groups={official.data && groupOfficialListsByHub(official.data)} />
        {!official.isLoading && !official.data && (
          <ErrorState
            inline
            message={t('lists.loadError')}
            onRetry={official.reload}
            style={styles.error}
          />
        )}
        <OfficialHubCard
          hub={{
            key: 'users-public',
            title: t('explore.hubs.communityTitle'),
            description: t('explore.hubs.communityDesc'),
            icon: 'people',
            colorKey: 'accent',
          }}
          lists={[]}
          count={publicCount}
          onPress={() => navigation.navigate('PublicUserLists')}
        />
      </View>
      {RAILS.map((rail) => (
        <ServiceRail
          key={rail}
          title={t(`explore.sections.${rail}`)}
          lists={rails.data?.[rail] ?? []}
          variant={rail === 'streaming' ? 'provider' : 'logo'}
          onOpen={opener.openList}
        />
      ))}
      {lacksRail && (
        <ErrorState
          inline
          message={t('explore.rails.loadError')}
          onRetry={rails.reload}
          style={styles.error}
        />
      )}
    </View>
  );
}

function RecentSearches({ opener }: { opener: ResultOpener }) {
  const { t } = useTranslation();
  const [isExpanded, setExpanded] = useState(false);
  const entries = opener.recentEntries;
  return (
    <View>
      <SectionHeader
        title={t('explore.recent.title')}
        action={{ label: t('explore.recent.clear'), onPress: opener.clearRecent }}
        style={styles.heading}
      >
        {entries.length > RECENT_COLLAPSED && (
          <Button
            variant="link"
            size="small"
            color="gray"
            label={
              isExpanded
                ? t('explore.recent.showLess')
                : t('explore.recent.showAll', { count: entries.length })
            }
            onPress={() => setExpanded(!isExpanded)}
            style={styles.toggle}
          />
        )}
      </SectionHeader>
      {(isExpanded ? entries : entries.slice(0, RECENT_COLLAPSED)).map((entry) => (
        <RecentSearchRow key={entry.key} entry={entry} onPress={() => opener.openRecent(entry)} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  sections: { gap: spacing.xl },
  cards: { gap: 10 },
  heading: { marginBottom: spacing.xs },
  toggle: { marginEnd: spacing.md },
  error: { paddingHorizontal: 0 },
});
