import type { Page } from 'playwright-core';

import { checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });
const segment = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const sees = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

async function openGroups(account: string) {
  const page = await openApp();
  await signIn(page, account);
  await tab(page, 'Together').click();
  await segment(page, 'Together').click();
  await sees(page, 'Have an invite?');
  return page;
}

/** Leaves the group and comes back, which loads what the other member did. */
async function reopen(page: Page) {
  await button(page, 'Back').click();
  await button(page, /^Ferry Crew/).click();
}

async function suggest(page: Page, title: string) {
  await button(page, 'Suggest').click();
  await page.getByPlaceholder('Search movies & TV').fill(title);
  await page.getByRole('dialog').getByRole('button', { name: title }).first().click();
  await button(page, `Remove ${title}`).waitFor();
}

test('two members set up a group, choose a series, plan a night and keep each other unspoiled', async () => {
  const owner = await openGroups('demo');
  await checkAccessibility(owner);
  await button(owner, 'Create Group').click();
  await owner.getByLabel('Group Name').fill('Ferry Crew');
  await checkAccessibility(owner);
  await button(owner, 'Continue →').click();
  await button(owner, /Member Limit/).click();
  await button(owner, '10 members').click();
  await checkAccessibility(owner);
  await button(owner, 'Finish Setup').click();
  await suggest(owner, 'Tidewater Line');

  await button(owner, 'Invite').click();
  const code = (await owner.getByText(/\/join\//).innerText()).split('/').pop()!;
  await button(owner, /Show QR Code/).click();
  await owner.getByRole('img', { name: 'QR code to join Ferry Crew' }).locator('svg').waitFor();
  const [file] = await Promise.all([
    owner.waitForEvent('download'),
    button(owner, 'Save QR Code').click(),
  ]);
  expect(file.suggestedFilename()).toBe(`vondrel-${code}-qr.png`);
  await checkAccessibility(owner);
  await button(owner, 'Back').click();
  await owner
    .getByRole('dialog', { name: 'Invite to Ferry Crew' })
    .getByRole('button', { name: 'Close' })
    .click();

  const guest = await openGroups('empty');
  await button(guest, /Have an invite/).click();
  await guest.getByLabel('Invite code').fill(` ${code.toUpperCase()} `);
  await guest.keyboard.press('Enter');
  await sees(guest, /^Invited by Mina/);
  await checkAccessibility(guest);
  await button(guest, 'Join Group').click();
  await suggest(guest, 'Motel Meridian');
  await reopen(guest);

  await reopen(owner);
  await button(owner, 'Motel Meridian').click();
  await button(owner, 'Add to Up Next').click();
  await button(owner, 'Schedule Watch Night').click();
  await button(owner, 'Custom').click();
  await owner.locator('input[type=time]').fill('17:45');
  await button(owner, 'OK').click();
  await checkAccessibility(owner);
  await owner.getByRole('dialog').getByRole('button', { name: 'Schedule Watch Night' }).click();
  await sees(owner, /5:45\sPM · /);
  await button(owner, 'Start Watching').click();
  await owner.getByRole('checkbox', { name: /^1\. /, checked: true }).waitFor();

  await reopen(guest);
  await button(guest, "I'm In").click();
  const announced = guest.waitForResponse(/together_touch_group_activity/);
  await guest.getByRole('checkbox', { name: /^1\. / }).click();
  await announced;

  await reopen(owner);
  await sees(owner, /updated watch progress/);
  await sees(owner, /is in for Watch Night/);
  expect(await owner.getByText(/watched S01E01/).count()).toBe(0);
  await button(owner, 'Reveal').click();
  await sees(owner, /watched S01E01/);
  await checkAccessibility(owner);
  await segment(owner, 'Members').click();
  await button(owner, 'Remove member').waitFor();

  await button(guest, 'Group menu').click();
  await button(guest, 'Leave Group').click();
  await button(guest, 'Leave').click();
  await sees(guest, 'No groups yet');
}, 180_000);
