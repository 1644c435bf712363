import type { Page, Route } from 'playwright-core';

import { DAY_MS } from '@/core/values/calendarDay';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const tickOf = (page: Page, code: string) => button(page, `Mark Tidewater Line ${code} watched`);

test('a tick on Home moves on once and is kept; a refused one goes back', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await page.getByText('Your Activity').waitFor();
  await checkAccessibility(page);

  await tickOf(page, 'S02E03').dblclick();
  await button(page.getByRole('dialog'), 'Skip').click();
  await tickOf(page, 'S02E04').waitFor();
  await button(page, /Watched Episode Tidewater Line S02E03/).waitFor();

  await page.reload();
  await page.route('**/rest/v1/watchlist?*', (route) =>
    route.request().method() === 'PATCH'
      ? route.fulfill({ status: 400, json: {} })
      : route.fallback(),
  );
  const refusal = page.waitForResponse((response) => response.status() === 400);
  await tickOf(page, 'S02E04').click();
  await refusal;
  await tickOf(page, 'S02E04').waitFor();
});

test('Home and TV bring the library up to date once, and then write nothing', async () => {
  const page = await openApp();
  // The series of the demo have been checked at its start.
  await page.clock.install({ time: Date.now() + DAY_MS });
  await page.reload();
  let writes: string[] = [];
  let lastResponse = Date.now();
  page.on('response', (response) => {
    lastResponse = Date.now();
    const request = response.request();
    const isWrite = request.method() === 'PATCH' && request.url().includes('/watchlist?');
    if (isWrite) writes.push(request.postData() ?? '');
  });
  async function visit(name: string) {
    await tab(page, name).click();
    lastResponse = Date.now();
    // The TV tab looks up missing genres after 2.5 seconds.
    while (Date.now() - lastResponse < 3_500) await page.waitForTimeout(100);
  }

  await signIn(page, 'demo');
  for (const name of ['Home', 'TV']) await visit(name);
  expect(writes).not.toEqual([]);
  writes = [];
  for (const name of ['Home', 'TV']) await visit(name);
  await page.reload();
  for (const name of ['Home', 'TV']) await visit(name);
  expect(writes).toEqual([]);
});

test('a failed load says so, never that the library is empty, and can be retried', async () => {
  const page = await openApp();
  await page.route('**/rest/v1/**', (route) =>
    /watchlist|watch_log|user_activity|list_items/.test(route.request().url())
      ? route.fulfill({ status: 400, json: { message: 'refused' } })
      : route.fallback(),
  );
  await signIn(page, 'demo');
  await page.getByText('Could not load home.').waitFor();
  expect(await page.getByText('Your library is empty').count()).toBe(0);

  await page.unrouteAll();
  await page.getByRole('alert').getByRole('button').click();
  await page.getByText('Continue Tracking').waitFor();

  await button(page, 'Send feedback').click();
  await page.getByRole('dialog').getByLabel('Feedback message').fill('Home did not load.');
  await checkAccessibility(page);
  // The note arrives, but its response is lost.
  const loseResponse = (route: Route) => route.fetch().then(() => route.abort());
  await page.route('**/rest/v1/user_feedback?*', loseResponse, { times: 1 });
  await button(page.getByRole('dialog'), 'Send Feedback').click();
  await page.getByText('Your feedback is in Profile → Feedback.').waitFor();
  await page.getByLabel('Feedback message').waitFor({ state: 'detached' });
});

test('a trailer is saved to a new playlist, which is then emptied and deleted', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await button(page, /^Trailers, [1-9]/).click();
  const seen = page.waitForResponse(
    (response) => !!response.request().postData()?.includes('last_seen_trailers_at'),
  );
  await page.getByRole('tab', { name: 'Teaser' }).click();
  await checkAccessibility(page);
  await button(page, 'Add to playlist').first().click();
  await page.getByText('Create New Playlist').click();
  await page.getByPlaceholder('List title').fill('Teasers');
  await button(page, 'Create & Add').click();
  await page.getByText('Created "Teasers" and added').waitFor();
  await button(page, /Teasers.*1 video/).click();
  await page.getByText('Already in "Teasers"').waitFor();
  await button(page.getByRole('dialog'), 'Close').click();
  await seen;

  await tab(page, 'Profile').click();
  await button(page, /Playlists/).click();
  await button(page, /Teasers.*1 video/).click();
  const confirm = (name: string) => button(page.locator('dialog'), name).click();
  await button(page, 'Remove').waitFor();
  await checkAccessibility(page);
  await button(page, 'Remove').click();
  await confirm('Remove');
  await page.getByText('Public · 0 videos').waitFor();
  await button(page, 'Delete').click();
  await confirm('Delete');
  await button(page, /Night Drive/).waitFor();
  await page.getByText('Teasers').waitFor({ state: 'detached' });

  await tab(page, 'Home').click();
  await button(page, 'Trailers, 0').waitFor();
});
