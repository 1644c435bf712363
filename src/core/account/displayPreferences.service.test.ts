import { supabase } from '@/core/backend/supabase';
import { getFeedbackPromptEnabled } from '@/feedback/promptFlags';
import { signInApp } from '@backend/testing/appMember';

import { getCategoryPreferences, updateCategoryPreferences } from './displayPreferences';
import { getShowTogetherTabCache, subscribeShowTogetherTab } from './showTogetherTab';

test('switches are stored one by one, and the tab bar follows at once', async () => {
  await expect(getCategoryPreferences()).rejects.toThrow();
  await signInApp();
  expect(await getCategoryPreferences()).toMatchObject({
    show_kdrama_category: true,
    unlock_all_episodes: false,
  });

  const heard: boolean[] = [];
  const stop = subscribeShowTogetherTab((shown) => heard.push(shown));
  const update = updateCategoryPreferences({ show_together_tab: false });
  const after = await update;
  expect(after).toMatchObject({ show_together_tab: false, show_kdrama_category: true });
  expect(await updateCategoryPreferences({ show_together_tab: false })).toEqual(after);
  expect(heard).toEqual([false]);
  stop();

  const notOurs: object = { discoverable: false, show_mood_card: 'false' };
  expect(await updateCategoryPreferences(notOurs)).toEqual(after);
  expect(getShowTogetherTabCache()).toBe(false);
});

test('concurrent reads of the switches share a request, and sign-out forgets the last user', async () => {
  await signInApp();
  await updateCategoryPreferences({ show_together_tab: false });
  const requests = jest.spyOn(globalThis, 'fetch');
  const [prompt] = await Promise.all([getFeedbackPromptEnabled(), getCategoryPreferences()]);
  expect(prompt.success).toBe(true);
  expect(requests).toHaveBeenCalledTimes(1);
  requests.mockRestore();

  await supabase.auth.signOut();
  expect(getShowTogetherTabCache()).toBe(true);
});
