import type { Page } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const openInbox = (page: Page) => button(page, /^Notifications/).click();
const toggle = (page: Page, name: string) => page.getByRole('switch', { name, exact: true });
const saved = (page: Page, table: string) =>
  page.waitForResponse(
    (response) =>
      response.url().includes(table) && ['POST', 'PATCH'].includes(response.request().method()),
  );

async function openFromProfile(page: Page, row: string) {
  await tab(page, 'Home').click();
  await tab(page, 'Profile').click();
  await button(page, row).click();
}

test("a member reads the inbox and answers the team's reply", async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await Promise.all([saved(page, '/notifications'), openInbox(page)]);
  await page.getByText('You watched Tidewater Line S2E2').waitFor();
  expect(await page.getByRole('img', { name: 'Unread' }).count()).toBeGreaterThanOrEqual(3);
  await checkAccessibility(page);

  await page.getByText('Vondrel replied to your feedback').click();
  await page.getByText('Support', { exact: true }).waitFor();
  await page.getByPlaceholder('Reply…').fill('Thank you!');
  await Promise.all([saved(page, 'user_feedback_replies'), button(page, 'Send reply').click()]);
  await page.locator('div:text-is("Thank you!")').waitFor();
  await checkAccessibility(page);

  await button(page, 'Back').click();
  await button(page, 'Feedback').click();
  await page.getByText('Planned', { exact: true }).waitFor();
  expect(await page.getByRole('img', { name: 'Unread' }).count()).toBe(0);
});

test('a refused switch goes back alone, and the other settings are kept', async () => {
  const page = await openApp();
  await signIn(page, 'empty');
  await openFromProfile(page, 'Notifications');
  let refuse = () => {};
  const refusal = new Promise<void>((resolve) => (refuse = resolve));
  await page.route(/notification_type_settings\?on_conflict/, async (route) => {
    await refusal;
    await route.fulfill({ status: 400, json: { message: 'Refused' } });
  });
  await toggle(page, 'New Episodes, Push').click();
  await toggle(page, 'Enable Quiet Hours').click();
  refuse();
  await saved(page, '/notification_settings');
  await page.getByRole('alertdialog', { name: "Couldn't save" }).press('Escape');
  expect(await toggle(page, 'New Episodes, Push').isChecked()).toBe(true);

  await button(page, /^To 7:00/).click();
  await Promise.all([
    saved(page, '/notification_settings'),
    page.getByRole('radio', { name: /^8:30\sAM/ }).click(),
  ]);
  await page.reload();
  await openFromProfile(page, 'Notifications');
  await button(page, /^To 8:30/).waitFor();
  expect(await toggle(page, 'Enable Quiet Hours').isChecked()).toBe(true);
});

test('with the Together tab hidden, a notice about a group still opens it', async () => {
  const page = await openApp();
  await signIn(page, 'friend');
  await openFromProfile(page, 'Preferences');
  await toggle(page, 'Together tab').click();
  await tab(page, 'Together').waitFor({ state: 'detached' });
  await checkAccessibility(page);
  await button(page, 'Privacy & data').click();
  await checkAccessibility(page);
  await button(page, 'بستن').click();

  await tab(page, 'Home').click();
  await openInbox(page);
  await button(page, /Friday Film Table/).click();
  await page.getByRole('heading', { name: /GroupDetail|Friday Film Table/ }).waitFor();
});
