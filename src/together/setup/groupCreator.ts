import { guardAccount } from '@/core/account/currentUser';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { writeOrConfirm } from '@/core/writing/writeOrConfirm';
import type { GroupRecord } from '@/together/service/groupRecords';
import { createGroup, getGroup, getMyGroups } from '@/together/service/groups';

type NewGroup = { name: string; mediaScope: string; visibility: string };

/** Allows for a phone whose clock runs ahead of the backend's. */
const CLOCK_SLACK_MS = 5 * MINUTE_MS;

async function findCreatedSince(since: number, { name, mediaScope, visibility }: NewGroup) {
  const found = (await getMyGroups()).find(
    (group) =>
      group.membership?.role === 'owner' &&
      group.name === name &&
      group.media_scope === mediaScope &&
      group.visibility === visibility &&
      Date.parse(group.created_at) >= since - CLOCK_SLACK_MS,
  );
  return found && getGroup(found.id);
}

/** A `createGroup` for one form. After a lost response, it or a retry finds the group of the first try. */
export function groupCreator() {
  let firstTry: number | undefined;
  return async (group: NewGroup): Promise<GroupRecord> => {
    const checkAccount = guardAccount();
    const created = firstTry && (await findCreatedSince(firstTry, group));
    checkAccount();
    const since = (firstTry ??= Date.now());
    return (
      created ||
      writeOrConfirm(
        () => createGroup(group),
        () => findCreatedSince(since, group),
      )
    );
  };
}
