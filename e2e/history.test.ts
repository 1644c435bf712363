import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

async function openProfile(now?: number) {
  const page = await openApp();
  if (now) await page.clock.setFixedTime(now);
  await signIn(page, 'demo');
  await tab(page, 'Profile').click();
  return page;
}

test('the history opens with a filter, pages to older entries and leads to a title', async () => {
  const page = await openProfile();
  await button(page, /History · Movies/).click();
  await page.getByRole('tab', { name: 'Movies', selected: true }).waitFor();
  await button(page, /Watched Movie/)
    .first()
    .waitFor();
  expect(await button(page, /Watched Episode/).count()).toBe(0);
  await checkAccessibility(page);

  await page.getByRole('tab', { name: 'Shows' }).click();
  await button(page, /Watched Episode/)
    .first()
    .hover();
  // Weeks back, so several pages down.
  const jump = button(page, /Jumped to Episode/).first();
  while (!(await jump.count())) {
    await page.mouse.wheel(0, 400);
    await page.waitForTimeout(100);
  }
  await jump.click();
  await page.getByText('Season 1').first().waitFor();
});

test('a history that was left open yesterday moves on to the new day', async () => {
  const now = Date.now();
  // In the afternoon, after the last watch: near midnight the browser's day is another than UTC's.
  const page = await openProfile(new Date(now - 24 * 3_600_000).setUTCHours(15, 0));
  await button(page, /History · Episodes/).click();
  const lastWatch = button(page, /Tidewater Line.*Today •/).first();
  await lastWatch.waitFor();

  await page.clock.setFixedTime(now);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await lastWatch.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Today' }).waitFor({ state: 'detached' });
});

test('the statistics step back in time; month and comparison share their month', async () => {
  const page = await openProfile();
  await button(page, /Advanced View/).click();
  const forward = button(page, 'Next period');
  expect(await forward.isDisabled()).toBe(true);
  await button(page, 'Previous period').click();
  await page.getByText('Selected Week').first().waitFor();
  await checkAccessibility(page);

  await page.getByRole('tab', { name: 'Month' }).click();
  expect(await forward.isDisabled()).toBe(true);
  await button(page, 'Previous period').click();
  await page.getByText('Selected Month').first().waitFor();
  await page.getByRole('tab', { name: 'Compare' }).click();
  await page.getByText('Compared to last month').waitFor();
  expect(await forward.isDisabled()).toBe(false);
});

test('the profile lists follows, favourites, comments and votes', async () => {
  const page = await openProfile();
  for (const [row, entry] of [
    [/Studios/, 'Old Mill Pictures'],
    [/Favorite Shows/, 'Old Town Radio'],
    [/Comments/, 'Stay for the credits'],
  ] as const) {
    await button(page, row).last().click();
    await page.getByText(entry).waitFor();
    await checkAccessibility(page);
    await button(page, 'Back').last().click();
  }
  await button(page, /Votes/).last().click();
  await button(page, /Tidewater Line.*Episode/)
    .first()
    .click();
  await page.getByText('Season 1').first().waitFor();
});
