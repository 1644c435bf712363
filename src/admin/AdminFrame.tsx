import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';

import { getCurrentUserIsAdmin } from '@/core/account/adminAccess';
import { errorMessage } from '@/core/backend/errorMessage';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { ScrollPage } from '@/ui/list/List';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { Spinner } from '@/ui/states/Spinner';
import { useToast } from '@/ui/states/useToast';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

/** Asks the server at every focus whether the user is an admin; a failed check means no. */
export function useAdminAccess() {
  const check = useFocusLoad(() => getCurrentUserIsAdmin({ fresh: true }).catch(() => false), {
    onForeground: false,
  });
  return { isAdmin: check.data === true, isChecking: check.isLoading, recheck: check.reload };
}

/** One error text that all of a screen's loads and actions share. */
export function useErrorLine() {
  const [text, show] = useState('');
  const { toast, showToast } = useToast();
  return {
    text,
    toast,
    show,
    clear: () => show(''),
    /** A failure handler that shows the failure's message, or the fallback without one. */
    showOr: (fallback: string) => (failure: unknown) => show(errorMessage(failure) || fallback),
    /** The same with a toast, for a row that may be scrolled far from the line. */
    announceOr: (fallback: string) => (failure: unknown) => {
      const message = errorMessage(failure) || fallback;
      show(message);
      showToast(message);
    },
  };
}

type Props = {
  title: string;
  access: ReturnType<typeof useAdminAccess>;
  /** The screen's data: the spinner waits for it, and pull to refresh reloads it. */
  load?: { isLoading: boolean; isRefreshing: boolean; refresh: () => Promise<void> };
  toast?: ReactNode;
  children: ReactNode;
};

/** The frame of every admin screen: a spinner, the lock, or header and content. */
export function AdminFrame({ title, access, load, toast, children }: Props) {
  if (access.isChecking || load?.isLoading) {
    return (
      <Screen>
        <Spinner size="large" fill />
      </Screen>
    );
  }
  if (!access.isAdmin) {
    return (
      <Screen style={styles.locked}>
        <EmptyState icon="lock-closed-outline" iconSize={28} message="Admin access required." />
      </Screen>
    );
  }
  return (
    <Screen>
      <ScreenHeader title={title} centered />
      <ScrollPage
        contentContainerStyle={styles.body}
        keyboardShouldPersistTaps="handled"
        refreshing={load?.isRefreshing}
        onRefresh={load && (() => void Promise.all([access.recheck(), load.refresh()]))}
      >
        {children}
      </ScrollPage>
      {toast}
    </Screen>
  );
}

/** The outcome of an action, announced to screen readers; nothing without a text. */
export function StatusLine({ text, color }: { text?: string | null; color: 'danger' | 'success' }) {
  if (!text) return null;
  return (
    <Text color={color} role="alert">
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  locked: { justifyContent: 'center' },
  body: { gap: spacing.md },
});
