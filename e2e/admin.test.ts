import type { Page, Route } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const loseResponse = (route: Route) => route.fetch().then(() => route.abort());

async function openProfileRow(member: string, row: string): Promise<Page> {
  const page = await openApp();
  await signIn(page, member);
  await tab(page, 'Profile').click();
  await button(page, row).click();
  return page;
}

test('an admin imports a video, reads the figures and announces something once', async () => {
  const page = await openProfileRow('admin', 'Trailer Hub — Import');
  await page.getByLabel('Paste YouTube URL').fill('https://youtu.be/demoMatch01');
  await button(page, 'Import').click();
  await page.getByText(/^Matched: /).waitFor();
  await button(page, /Movie.*64%/).click();
  await page.getByText('Needs Review (1)').waitFor();
  await checkAccessibility(page);

  // A switch whose response is lost keeps the value that was stored.
  await page.route('**/import-featured-video', loseResponse, { times: 1 });
  const firstPin = page.getByRole('checkbox', { name: 'Pinned' }).first();
  await firstPin.click();
  await firstPin.and(page.getByRole('checkbox', { checked: true, disabled: false })).waitFor();

  await button(page, 'Back').click();
  await button(page, 'Platform Overview').click();
  await page.getByText(/% of members$/).waitFor();
  await page
    .getByText(/^\d+ views$/)
    .first()
    .waitFor();
  await checkAccessibility(page);

  // The first response is lost after the announcement has gone out.
  await page.route('**/admin_broadcast_notification', loseResponse, { times: 1 });
  await button(page, 'Back').click();
  await button(page, 'Broadcast notification').click();
  await page.getByLabel('Title', { exact: true }).fill('Winter break');
  await page.getByLabel('Message').fill('We are back in January.');
  await button(page, 'Send to everyone').click();
  await button(page, 'Send').click();
  await page.getByText(/^Sent to \d+ members\.$/).waitFor();

  const member = await openApp();
  await signIn(member, 'empty');
  await button(member, /^Notifications/).click();
  await member.getByText('Winter break').first().waitFor();
  expect(await member.getByText('Winter break').count()).toBe(1);
});

/** Checks at every frame, because the performance test leaves each tab after half a second. */
const waitForOpenTab = (page: Page, name: string) =>
  page.waitForFunction(
    (selector) => document.querySelector(selector) !== null,
    `[aria-label="${name}"][aria-pressed="true"]`,
  );

test('the performance test drives the tabs, and its report can be sent', async () => {
  const page = await openProfileRow('friend', 'Performance Diagnostics');
  // The app's performance test types its search only if Explore opens within 0.6 seconds, so load Explore first. The
  // profile comes even before that, as it reads whether diagnostics are on.
  await tab(page, 'Search').click();
  await page.getByPlaceholder(/^Search movies/).waitFor();
  await tab(page, 'Profile').click();
  await button(page, 'Performance Diagnostics').click();
  await button(page, 'Start Performance Test').click();
  // Every one of the three rounds really opens the tabs.
  for (let round = 0; round < 3; round += 1) {
    await waitForOpenTab(page, 'Movies');
    await waitForOpenTab(page, 'Home');
  }
  await page.getByText('Breaking Bad').first().waitFor({ timeout: 60_000 });
  // The search is the last step that navigates.
  await page.locator('input[value="breaking"]').waitFor();

  await tab(page, 'Profile').click();
  await page.getByText(/Profile → Home: \d/).waitFor();
  await button(page, 'Send Report').click();
  await page.getByText(/Diagnostic report uploaded/).waitFor();
});
