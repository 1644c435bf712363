import type { Page } from 'playwright-core';

import { button, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const sees = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

const tickStored = (page: Page) =>
  page.waitForResponse(
    (response) => response.request().method() === 'PATCH' && response.url().includes('watchlist'),
  );

/** A time zone that is hours from midnight, so "today" holds for the whole journey. */
function middayZone(now: Date) {
  const hoursBehind = Math.max(-9, Math.min(9, now.getUTCHours() - 12));
  return `Etc/GMT${hoursBehind < 0 ? '' : '+'}${hoursBehind}`;
}

test('a tick on Home shows everywhere, and an untick takes back all but the XP', async () => {
  const now = new Date();
  const page = await openApp({ timezoneId: middayZone(now) });
  await signIn(page, 'demo');

  // Library and profile are opened first: what they have loaded must not outlast the tick.
  await tab(page, 'TV').click();
  await page.getByRole('link', { name: /Tidewater Line S02 \| E03/ }).waitFor();
  await tab(page, 'Profile').click();
  await button(page, 'History · Episodes 297').waitFor();
  await button(page, 'XP History 690 XP').waitFor();

  await tab(page, 'Home').click();
  await button(page, 'Weekly Goal, 40%').waitFor();
  await button(page, 'Mark Tidewater Line S02E03 watched').click();
  await button(page.getByRole('dialog'), 'Skip').click();
  await button(page, 'Weekly Goal, 50%').waitFor();

  await tab(page, 'TV').click();
  await page
    .getByRole('link', { name: /Tidewater Line S02 \| E04/ })
    .getByText('Tidewater Line')
    .click();
  await sees(page, "You've watched 13 of");
  await button(page, /EPISODES Season 2/).click();
  await page.getByRole('checkbox', { name: '3. The Visitor', checked: true }).waitFor();
  await button(page, /^3\. The Visitor/).click();
  await button(page, 'Rate Episode').waitFor();

  await tab(page, 'Profile').click();
  await button(page, 'XP History 695 XP').waitFor();
  await button(page, /Advanced View/).click();
  const today = (count: number) =>
    page.getByRole('img', { name: new RegExp(`^\\w+ ${now.getUTCDate()}: ${count}$`) });
  await today(1).waitFor();
  await button(page, 'Back').click();
  await button(page, 'Goal').click();
  await sees(page, '5 / 10 Episodes');
  await button(page, 'Back').click();
  await button(page, 'History · Episodes 298').click();
  const journalEntry = button(page, /^Tidewater Line S02E03 Watched Episode Today/);
  await journalEntry.waitFor();

  await tab(page, 'Home').click();
  await button(page, /^Tidewater Line S02E04/).click();
  await button(page, /EPISODES Season 2/).click();
  await button(page, /^3\. The Visitor/).click();
  await button(page, 'Rate Episode').waitFor();
  await button(page, 'More options').click();
  const unticked = tickStored(page);
  await button(page, 'Mark as Unwatched').click();
  await unticked;
  await button(page, 'Back').click();
  await sees(page, "You've watched 12 of");

  await tab(page, 'Profile').click();
  await button(page, 'History · Episodes 297').waitFor();
  await button(page, 'XP History 695 XP').waitFor();
  await button(page, /Advanced View/).click();
  await today(0).waitFor();
  await button(page, 'Back').click();
  await button(page, 'History · Episodes 297').click();
  await button(page, /^Tidewater Line S02E02 Watched Episode/)
    .first()
    .waitFor();
  expect(await journalEntry.count()).toBe(0);
  await tab(page, 'Home').click();
  await button(page, 'Weekly Goal, 40%').waitFor();

  // An episode earns its XP once.
  await button(page, 'Mark Tidewater Line S02E03 watched').click();
  await button(page.getByRole('dialog'), 'Skip').click();
  await button(page, 'Weekly Goal, 50%').waitFor();
  await tab(page, 'Profile').click();
  await button(page, 'History · Episodes 298').waitFor();
  await button(page, 'XP History 695 XP').waitFor();
});

/** Reloads the app, so that it shows what the other member did, and opens their shared group. */
async function reopenGroup(page: Page) {
  await page.goto(process.env.APP_URL!);
  await tab(page, 'Together').click();
  await page.getByRole('tab', { name: 'Together', exact: true }).click();
  await button(page, /^Two Seats/).click();
}

test("a tick on the title page reaches the group's friend, and so do feedback and untick", async () => {
  // The accounts swap their usual roles, so the first journey's figures stay as they are.
  const page = await openApp();
  await signIn(page, 'friend');
  const mina = await openApp();
  await signIn(mina, 'demo');
  await tab(mina, 'Together').waitFor();

  await tab(page, 'TV').click();
  await page
    .getByRole('link', { name: /The Salt Ledger/ })
    .getByText('The Salt Ledger')
    .click();
  await button(page, /EPISODES Season 1/).click();
  const tick = page.getByRole('checkbox', { name: '4. Thaw' });
  await tick.click();
  await Promise.all([tickStored(page), button(page, 'Just Now').click()]);

  await reopenGroup(mina);
  await sees(mina, 'S01E04');
  await button(mina, 'Reveal').first().click();
  await sees(mina, 'Kian Moradi watched S01E04');

  await button(page, /^4\. Thaw/).click();
  await button(page, 'Rate Episode').click();
  const sheet = page.getByRole('dialog', { name: 'Rate this Episode' });
  await sheet.getByRole('radio', { name: '9 of 10' }).click();
  await sheet.getByRole('textbox').fill('The ice gave way at last.');
  await sheet.getByRole('switch', { name: 'Share to Feed', checked: true }).waitFor();
  await button(sheet, 'Save').click();
  await sheet.waitFor({ state: 'detached' });

  async function findPost() {
    await mina.goto(process.env.APP_URL!);
    await tab(mina, 'Together').click();
    await mina.getByRole('tab', { name: 'Following' }).click();
    await mina
      .getByRole('link', { name: /The Salt Ledger S01E04.*9\/10.*The ice gave way/ })
      .waitFor();
  }
  await findPost();

  await button(page, 'Back').click();
  await Promise.all([tickStored(page), tick.click()]);
  await sees(page, "You've watched 3 of 10 episodes");

  await reopenGroup(mina);
  await button(mina, 'Reveal').first().click();
  await sees(mina, 'Kian Moradi updated the group');
  await mina.getByText('S01E03', { exact: true }).waitFor();
  expect(await mina.getByText('S01E04', { exact: true }).count()).toBe(0);
  // The post belongs to the feedback, which an untick keeps.
  await findPost();
});
