import { readProfileSwitches, writeProfileSwitches } from '@/core/account/profileSwitches';
import { captureUser } from '@/core/account/userChange';
import { toUserResult } from '@/core/backend/result';
import type { LogTag } from '@/core/log';

import { setCachedQuickFeedbackPromptEnabled } from './quick/openState';

type Flag = 'episode_feedback_prompt_enabled' | 'quick_feedback_prompt_enabled';

/** A flag of the member's profile that is on until it is turned off. */
function readFlag(tag: LogTag, flag: Flag) {
  return toUserResult(tag, async (userId) => {
    const switches = await readProfileSwitches(userId);
    if (!switches) throw new Error('Profile not found.');
    return switches[flag] !== false;
  });
}

function writeFlag(tag: LogTag, flag: Flag, enabled: boolean) {
  return toUserResult(tag, async (userId) => {
    await writeProfileSwitches(userId, { [flag]: enabled });
    return enabled;
  });
}

/** Whether the full feedback sheet opens by itself after a tick. */
export const getFeedbackPromptEnabled = () =>
  readFlag('[episodeActivity]', 'episode_feedback_prompt_enabled');

export const setFeedbackPromptEnabled = (enabled: boolean) =>
  writeFlag('[episodeActivity]', 'episode_feedback_prompt_enabled', Boolean(enabled));

/** Whether the small prompt opens after a tick: a separate flag from the one above. */
export const getQuickFeedbackPromptEnabled = () =>
  readFlag('[feed]', 'quick_feedback_prompt_enabled');

export async function setQuickFeedbackPromptEnabled(enabled: boolean) {
  const isSameUser = captureUser();
  const result = await writeFlag('[feed]', 'quick_feedback_prompt_enabled', Boolean(enabled));
  if (result.success && isSameUser()) setCachedQuickFeedbackPromptEnabled(result.data);
  return result;
}
