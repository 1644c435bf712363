/*
 * Shows one list as a page, choosing between a spinner, an error with a retry, and the loaded
 * list. Route params enter at the screen, which passes them to a page keyed by list id; that page
 * calls useListDetail for the record, the titles and the loading state. Once a record is present,
 * the loaded part builds the list's actions from it and shares them between the header buttons,
 * the summary above the titles and the edit sheet. One toast belongs to the page, and its
 * showToast goes down to the hooks and the titles.
 */
import { useNavigation } from '@react-navigation/native';
import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { useRouteParams } from '@/core/navigation';
import { CHEVRON_BACK } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { ListFormSheet } from '@/lists/ListFormSheet';
import type { ListRecord, ListSourceType } from '@/lists/service/records';
import { Button } from '@/ui/controls/Button';
import { IconButton } from '@/ui/controls/IconButton';
import { Screen } from '@/ui/screen/Screen';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { type ShowToast, useToast } from '@/ui/states/useToast';
import { spacing } from '@/ui/theme/theme';

import { ListSummary } from './ListSummary';
import { ListTitles } from './ListTitles';
import { useListActions } from './useListActions';
import { type ListDetail, useListDetail } from './useListDetail';

/**
 * Merges this route into the app-wide RouteParams interface, so that useRouteParams('ListDetail')
 * is typed. A caller may leave out sourceType; the page then takes 'user'.
 */
declare global {
  interface RouteParams {
    ListDetail: { listId: string; sourceType?: ListSourceType };
  }
}

/** One list of any source, with its titles. */
export function ListDetailScreen() {
  const params = useRouteParams('ListDetail');
  // The key remounts the page when another list id arrives, so state held for the former list,
  // such as paging or an open draft, doesn't carry over.
  return <ListPage key={params.listId} {...params} />;
}

function ListPage({ listId, sourceType = 'user' }: RouteParams['ListDetail']) {
  const { t } = useTranslation();
  const { toast, showToast } = useToast();
  const detail = useListDetail(listId, sourceType, showToast);

  // The record is tested before isLoading: while one is held, a reload or a failed request leaves
  // the page standing instead of swapping it for the spinner or the error.
  if (detail.list) {
    return (
      <Screen>
        <LoadedList list={detail.list} detail={detail} showToast={showToast} />
        {toast}
      </Screen>
    );
  }
  return (
    <Screen>
      <HeaderRow />
      {detail.isLoading ? (
        <Spinner size="large" style={styles.spinner} />
      ) : (
        <ErrorState message={t('listDetail.notFound')} onRetry={detail.reload} />
      )}
    </Screen>
  );
}

type LoadedProps = { list: ListRecord; detail: ListDetail; showToast: ShowToast };

/**
 * A component of its own because useListActions needs a record that is not null, and a hook can't
 * be called behind the page's condition.
 */
function LoadedList({ list, detail, showToast }: LoadedProps) {
  const { t } = useTranslation();
  // Actions get setList, the setter of the same state the page reads its record from. isDeleting
  // marks both the options button and the sheet's delete button as busy, as either may be on
  // screen.
  const actions = useListActions(list, detail.setList, showToast);
  return (
    <>
      <HeaderRow>
        <IconButton
          icon="share-outline"
          label={t('listDetail.actions.shareList')}
          background="card"
          onPress={actions.share}
        />
        {(actions.isEditable || actions.canFollow) && (
          <IconButton
            icon="ellipsis-horizontal"
            label={t('listDetail.actions.moreOptions')}
            background="card"
            busy={actions.isDeleting}
            onPress={actions.showOptions}
          />
        )}
      </HeaderRow>
      <ListTitles detail={detail} showToast={showToast}>
        <ListSummary
          list={list}
          items={detail.items}
          averageRating={detail.averageRating}
          actions={actions}
        />
      </ListTitles>
      <ListFormSheet
        draft={actions.draft}
        onChange={actions.setDraft}
        heading={t('listDetail.actions.editList')}
        saveLabel={t('listDetail.actions.saveChanges')}
        isSaving={actions.isSaving}
        onSave={actions.save}
      >
        <Button
          variant="outline"
          color="danger"
          label="Delete List"
          busy={actions.isDeleting}
          onPress={actions.confirmDelete}
        />
      </ListFormSheet>
    </>
  );
}

/**
 * Used with and without children: while loading or after a failure it holds just the back button,
 * so the user can still leave. The button's automatic end margin pushes any children to the far
 * side.
 */
function HeaderRow({ children }: PropsWithChildren) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <View style={styles.header}>
      <Button
        variant="link"
        size="large"
        color="ink"
        icon={CHEVRON_BACK}
        label={t('listDetail.backToLists')}
        accessibilityHint={t('common.back')}
        onPress={() => navigation.goBack()}
        style={styles.back}
        labelStyle={styles.backLabel}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing.sm,
  },
  back: { marginEnd: 'auto' },
  backLabel: { fontSize: 15, fontWeight: '700' },
  spinner: { marginTop: 36 },
});
