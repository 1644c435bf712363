import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';

type Props = {
  title: string;
  load: { isLoading: boolean; error: string | null; reload: () => void };
  /** Why there is nothing to show although the load succeeded. */
  notice?: string;
};

/** A poll screen while it loads, or in place of its content. */
export function PollUnavailable({ title, load, notice }: Props) {
  if (load.isLoading) {
    return (
      <Screen>
        <Spinner fill />
      </Screen>
    );
  }
  return (
    <Screen>
      <ScreenHeader title={title} />
      {load.error ? (
        <ErrorState message={load.error} onRetry={load.reload} />
      ) : (
        <EmptyState icon="people-outline" message={notice} />
      )}
    </Screen>
  );
}
