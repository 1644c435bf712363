import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { createFieldRecord, useFieldSave } from '@/core/writing/useFieldSave';

import { getFeedbackPromptEnabled, setFeedbackPromptEnabled } from './promptFlags';

const prompt = createFieldRecord({
  read: async () => ({ isEnabled: unwrap(await getFeedbackPromptEnabled()) }),
  save: async ({ isEnabled = true }) => unwrap(await setFeedbackPromptEnabled(isEnabled)),
});

/** The switch, on the rating sheet itself, that lets it open after each tick. */
export function useFeedbackPrompt({ enabled = true } = {}) {
  const load = useFocusLoad(prompt.read, { initial: { isEnabled: true }, enabled });
  const save = useFieldSave(prompt, load);
  const { isEnabled } = load.data;
  return { isEnabled, toggle: () => void save({ isEnabled: !isEnabled }) };
}
