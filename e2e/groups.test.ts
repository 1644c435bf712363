import type { Page, Route } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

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
  await button(page.getByRole('dialog'), new RegExp(title)).first().click();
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
  await button(owner.getByRole('dialog', { name: 'Invite to Ferry Crew' }), 'Close').click();

  const guest = await openGroups('empty');
  await button(guest, /Have an invite/).click();
  await guest.getByLabel('Invite code').fill(` ${code.toUpperCase()} `);
  await guest.keyboard.press('Enter');
  await sees(guest, /^Invited by Mina/);
  await checkAccessibility(guest);
  // The join arrives, but its response and those of the next two requests are lost.
  const loseResponse = (route: Route) => route.fetch().then(() => route.abort());
  await guest.route(/_invite$/, loseResponse, { times: 3 });
  await button(guest, 'Join Group').click();
  await sees(guest, /reach the server/);
  await button(guest, 'Join Group').click();
  await button(guest, 'Already a Member').click();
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
  await button(owner.getByRole('dialog'), 'Schedule Watch Night').click();
  await sees(owner, /5:45\sPM · /);
  await button(owner, 'Start Watching').click();
  await owner.getByRole('checkbox', { name: /^1\. /, checked: true }).waitFor();

  await reopen(guest);
  const firstAnswer = new Promise<Route>((hold) =>
    guest.route('**/together_set_watch_night_rsvp', hold, { times: 1 }),
  );
  await button(guest, 'Maybe').click();
  await button(guest, "I'm In").click();
  await (await firstAnswer).continue();
  const stored = guest.waitForResponse((response) => response.request().method() === 'PATCH');
  await guest.getByRole('checkbox', { name: /^1\. / }).click();
  await stored;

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
});

/** The next such request arrives, but its response is lost. */
const loseResponse = (page: Page, rpc: string) =>
  page.route(`**/${rpc}`, (route) => route.fetch().then(() => route.abort()), { times: 1 });

test('a notification opens its group, and the owner of another changes its pictures and plans a night', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await button(page, /^Notifications/).click();
  await page.getByText(/A new poll is open/).click();
  await page.getByRole('heading', { name: 'Friday Film Table' }).waitFor();
  await button(page, 'Back').click();
  await segment(page, 'Together').click();
  await button(page, /^Harbour Watchers/).click();

  async function saved(control: string) {
    const [response] = await Promise.all([
      page.waitForResponse((answer) => {
        const isPatch = answer.request().method() === 'PATCH';
        return isPatch && answer.url().includes('/groups?');
      }),
      button(page, control).click(),
    ]);
    return response.json();
  }
  const picture = (path: string) => page.locator(`img[src$="${path}"]`).filter({ visible: true });

  await button(page, 'Group menu').click();
  await button(page, 'Change Cover').click();
  await page.getByPlaceholder('Search a movie or show…').fill('Tidewater');
  await button(page, /^Tidewater Line/).click();
  const { backdrop_path: cover } = await saved('Tidewater Line 1');
  await picture(`w1280${cover}`).waitFor();

  await button(page, 'Group menu').click();
  await button(page, 'Edit Group').click();
  await button(page, 'Browse more images').click();
  await page
    .getByPlaceholder(/^Search/)
    .filter({ visible: true })
    .fill('Midnight Ferry');
  await button(page, /^Midnight Ferry/).click();
  await button(page, 'Midnight Ferry 1').click();
  const group = await saved('Finish Setup');
  expect(group).toMatchObject({ backdrop_path: cover, avatar_url: expect.stringMatching(/w780/) });
  await page.getByRole('heading', { name: 'Harbour Watchers' }).waitFor();
  await picture(group.avatar_url).waitFor();

  await loseResponse(page, 'together_create_watch_night');
  await button(page, 'Schedule Watch Night').click();
  await button(page.getByRole('dialog'), 'Schedule Watch Night').click();
  await button(page, "I'm In").waitFor();
});

test('a comment being typed survives a return to the app without a connection', async () => {
  const page = await openGroups('demo');
  await button(page, /^Harbour Watchers/).click();
  await button(page, /^1\. /).click();
  const comment = page.getByRole('dialog').getByRole('textbox');
  await comment.fill('Half a thought');
  await page.context().setOffline(true);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.getByText("Couldn't reach the server. Check your connection.").waitFor();
  expect(await comment.inputValue()).toBe('Half a thought');
});

test('a request to join that arrived shows as pending although its response was lost', async () => {
  const page = await openGroups('empty');
  await segment(page, 'Discover').last().click();
  await button(page, /^Slow Reel Circle/)
    .first()
    .click();
  await loseResponse(page, 'together_request_join');
  await button(page, 'Request').click();
  await sees(page, /^Pending$/);
});

test('a public group can be set up to approve who joins', async () => {
  const page = await openGroups('empty');
  await button(page, 'Create Group').click();
  await page.getByLabel('Group Name').fill('Open Pier');
  await page.getByRole('radio', { name: /Public/ }).click();
  await button(page, 'Continue →').click();
  await button(page, /^Join Approval/).click();
  await button(page, 'Approval required').click();
  await button(page, 'Finish Setup').click();
  await button(page, 'Group menu').click();
  await button(page, 'Group Settings').click();
  await button(page, /^Join Approval.*Approval required/).waitFor();
  await button(page, 'Finish Setup').click();
  await button(page, 'Group menu').click();
  await page.keyboard.press('Escape');
  await button(page, 'Back').click();
  await sees(page, 'Have an invite?');
});

test('settings saved while the image picker is open replace their form, not the picker', async () => {
  const page = await openGroups('demo');
  await button(page, /^Two Seats/).click();
  await button(page, 'Group menu').click();
  await button(page, 'Edit Group').click();
  const held = new Promise<Route>((hold) => page.route('**/groups?id=eq.*', hold, { times: 1 }));
  await button(page, 'Finish Setup').click();
  await button(page, 'Browse more images').click();
  await (await held).continue();
  await page.getByLabel('Browse more images').waitFor({ state: 'detached' });
  await page
    .getByPlaceholder(/^Search/)
    .filter({ visible: true })
    .waitFor();
});

test('a group whose deletion ends after its page was left disappears from the list', async () => {
  const page = await openGroups('demo');
  await button(page, /^Two Seats/).click();
  const held = new Promise<Route>((hold) => page.route('**/together_delete_group', hold));
  await button(page, 'Group menu').click();
  await button(page, 'Delete Group').click();
  await button(page.getByRole('alertdialog'), 'Delete Group').click();
  await button(page, 'Back').click();
  await button(page, /^Two Seats/).waitFor();
  await (await held).continue();
  await button(page, /^Two Seats/).waitFor({ state: 'detached' });
});
