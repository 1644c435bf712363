import type { LogTag } from '@/core/log';
import { toUserResult } from '@/core/result';
import { supabase } from '@/core/supabase';
import { setCachedQuickFeedbackPromptEnabled } from '@/tracking/quickFeedback/openState';

type Flag = 'episode_feedback_prompt_enabled' | 'quick_feedback_prompt_enabled';

/** A flag of the member's profile that is on until it is turned off. */
function readFlag(tag: LogTag, flag: Flag) {
  return toUserResult(tag, async (userId) => {
    const { data } = await supabase
      .from('profiles')
      .select(flag)
      .eq('id', userId)
      .single()
      .throwOnError();
    return (data as Partial<Record<Flag, boolean | null>>)[flag] !== false;
  });
}

function writeFlag(tag: LogTag, flag: Flag, enabled: boolean) {
  return toUserResult(tag, async (userId) => {
    await supabase
      .from('profiles')
      .update(
        flag === 'quick_feedback_prompt_enabled'
          ? { quick_feedback_prompt_enabled: enabled }
          : { episode_feedback_prompt_enabled: enabled },
      )
      .eq('id', userId)
      .throwOnError();
    return enabled;
  });
}

/** Whether the full feedback sheet opens by itself after a tick. */
export const getFeedbackPromptEnabled = () =>
  readFlag('[episodeActivity]', 'episode_feedback_prompt_enabled');

export const setFeedbackPromptEnabled = (enabled: boolean) =>
  writeFlag('[episodeActivity]', 'episode_feedback_prompt_enabled', Boolean(enabled));

/** Whether the small prompt opens after a tick: another flag than the one above. */
export const getQuickFeedbackPromptEnabled = () =>
  readFlag('[feed]', 'quick_feedback_prompt_enabled');

export async function setQuickFeedbackPromptEnabled(enabled: boolean) {
  const result = await writeFlag('[feed]', 'quick_feedback_prompt_enabled', Boolean(enabled));
  if (result.success) setCachedQuickFeedbackPromptEnabled(result.data);
  return result;
}
