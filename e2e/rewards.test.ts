import { demoPassword } from '@backend/demo/accounts/password';
import { newClient } from '@backend/testing/client';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

// The backend client needs WebSocket, which Node 20 lacks.
globalThis.WebSocket ??= jest.requireActual('ws');

afterAll(closeApp);

/** A new member with 95 XP, 5 short of level 2, who has begun a series. Returns the name. */
async function memberBeforeLevelTwo(): Promise<string> {
  const name = `rewards-${Date.now()}`;
  const client = newClient(undefined, process.env.APP_URL);
  const { data } = await client.auth.signUp({
    email: `${name}@vondrel.test`,
    password: demoPassword(),
  });
  const user_id = data.user!.id;
  const now = new Date().toISOString();
  const series = {
    user_id,
    tmdb_id: 9_000_001,
    media_type: 'tv',
    title: 'Tidewater Line',
  } as const;
  const films = [1, 2, 3, 4, 5, 6].map((tmdb_id) => ({
    user_id,
    tmdb_id,
    media_type: 'movie' as const,
  }));
  await client
    .from('profiles')
    .update({ onboarding_completed_at: now })
    .eq('id', user_id)
    .throwOnError();
  await client
    .from('watch_log')
    .insert([...films, { ...series, season: 1, episode: 1 }])
    .throwOnError();
  await client
    .from('watchlist')
    .insert({
      ...series,
      status: 'watching',
      watched_episodes: ['S1E1'],
      watched_count: 1,
      total_episodes: 15,
      up_next_season: 1,
      up_next_episode: 2,
      aired_episodes: 15,
      behind_count: 14,
      last_progress_at: now,
    })
    .throwOnError();
  return name;
}

test('a tick earns XP, a level and a badge, which are celebrated after the prompt', async () => {
  const page = await openApp({ celebrations: true });
  await signIn(page, await memberBeforeLevelTwo());
  await tab(page, 'TV').click();
  await button(page, 'Mark as watched').click();

  // The toast leaves by itself, so it is awaited from before it shows.
  const toast = page.getByRole('status', { name: '+5 XP. Episode Watched' });
  await Promise.all([toast.waitFor(), button(page, 'Skip').click()]);

  const levelUp = page.getByRole('dialog', { name: 'Level up' });
  await levelUp.getByText('100 XP total').waitFor();
  await checkAccessibility(page);
  // The second half of a double tap must not reach the tab below.
  const home = (await page.locator('[aria-label="Home"]').last().boundingBox())!;
  await page.mouse.dblclick(home.x + 10, home.y + 10, { delay: 40 });
  await levelUp.waitFor({ state: 'detached' });

  // One celebration after the other.
  const badge = page.getByRole('dialog', { name: 'Badge Earned' });
  await badge.getByText('First Step').waitFor();
  await badge.waitFor({ state: 'detached' });
  expect(await button(page, 'Mark as watched').isVisible()).toBe(true);

  await tab(page, 'Profile').click();
  await button(page, 'View XP History').click();
  await button(page, 'Filter TV').click();
  await page.getByText('+5', { exact: true }).nth(1).waitFor();
  await checkAccessibility(page);
  await button(page, 'Back to Profile').click();
  await button(page, /^Badges/).click();
  await page.getByText('1 / 18 Badges Earned').waitFor();
});
