import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { IconButton } from '@/ui/controls/IconButton';
import { Icon } from '@/ui/Icon';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { SegmentControls } from './segments/useSegmentControls';

/** The screen's title and the buttons for search and filters. */
export function LibraryHeader({ controls }: { controls: SegmentControls }) {
  const { t } = useTranslation();
  const { isSearchOpen, isFilterOpen, isFiltered } = controls;
  const styles = useStyles(getStyles);
  return (
    <ScreenHeader large title={t('watchlist.pageTitle.shows')}>
      <IconButton
        icon="search-outline"
        label={t(isSearchOpen ? 'watchlist.header.closeSearch' : 'watchlist.header.searchShows')}
        iconSize={18}
        color={isSearchOpen ? 'primary' : 'ink'}
        background="card"
        accessibilityState={{ expanded: isSearchOpen }}
        onPress={controls.toggleSearch}
      />
      <IconButton
        icon="funnel-outline"
        label={t('watchlist.header.filterShows')}
        iconSize={18}
        color={isFilterOpen || isFiltered ? 'primary' : 'ink'}
        background="card"
        accessibilityState={{ expanded: isFilterOpen }}
        onPress={controls.toggleFilters}
      />
      <View style={styles.more}>
        <Icon name="ellipsis-horizontal" size={18} color="gray" />
      </View>
    </ScreenHeader>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    more: {
      width: 36,
      height: 36,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 18,
      backgroundColor: colors.card,
    },
  });
