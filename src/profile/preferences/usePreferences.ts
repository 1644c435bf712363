import {
  type CategoryPreferences,
  DEFAULT_CATEGORY_PREFERENCES,
  getCategoryPreferences,
  updateCategoryPreferences,
} from '@/core/account/displayPreferences';
import { setShowTogetherTabCache } from '@/core/account/showTogetherTab';
import { errorMessage } from '@/core/backend/errorMessage';
import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { createFieldRecord, useFieldSave } from '@/core/writing/useFieldSave';
import {
  getQuickFeedbackPromptEnabled,
  setQuickFeedbackPromptEnabled,
} from '@/feedback/promptFlags';
import { setCachedQuickFeedbackPromptEnabled } from '@/feedback/quick/openState';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';

/** The prompt flag is absent until a read of it has succeeded. */
type Preferences = CategoryPreferences & { quickFeedback?: boolean };

export type PreferenceName = Exclude<keyof Preferences, 'discoverable'>;

async function loadPreferences(): Promise<Preferences> {
  const [display, prompt] = await Promise.all([
    getCategoryPreferences(),
    getQuickFeedbackPromptEnabled(),
  ]);
  return prompt.success ? { ...display, quickFeedback: prompt.data } : display;
}

/** These two take effect outside the screen. */
function applySwitches({ quickFeedback, show_together_tab: showTogether }: Partial<Preferences>) {
  if (quickFeedback !== undefined) setCachedQuickFeedbackPromptEnabled(quickFeedback);
  if (showTogether !== undefined) setShowTogetherTabCache(showTogether);
}

async function savePreferences({ quickFeedback, ...display }: Partial<Preferences>) {
  if (quickFeedback === undefined) return updateCategoryPreferences(display);
  return unwrap(await setQuickFeedbackPromptEnabled(quickFeedback));
}

const preferences = createFieldRecord<Preferences>({
  read: loadPreferences,
  save: savePreferences,
});
// At once, even while the save waits for an earlier one, and back when it fails.
preferences.onChange(({ key, value }) => applySwitches({ [key]: value }));

export function usePreferences() {
  const { t, language } = useTranslation();
  const load = useFocusLoad<Preferences, Preferences>(preferences.read, {
    tag: '[preferences] load failed:',
    key: language,
    initial: DEFAULT_CATEGORY_PREFERENCES,
    keepPrevious: true,
    onForeground: false,
    merge: (shown, loaded) => ({ ...shown, ...loaded }),
    onLoad: applySwitches,
    onError: (error) => showDialog(t('preferences.errors.load'), errorMessage(error)),
  });
  const save = useFieldSave(preferences, load, {
    tag: '[preferences] save failed:',
    onError: (message) => showDialog(t('preferences.errors.save'), message),
  });

  const values = { ...load.data, quickFeedback: load.data.quickFeedback ?? true };
  return {
    values,
    isLoading: load.isLoading,
    change: (name: PreferenceName, isOn: boolean) => void save({ [name]: isOn }),
  };
}
