import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

async function openUpNext() {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await page
    .getByRole('link', { name: /Tidewater Line/ })
    .getByRole('button')
    .click();
  await page.getByRole('heading', { name: 'Episode Details' }).waitFor();
  return page;
}

test('an episode is marked, discussed and unmarked on its page', async () => {
  const page = await openUpNext();
  await checkAccessibility(page);

  await button(page, 'Mark as Watched').click();
  await button(page, 'Just Now').click();
  await page.getByRole('dialog', { name: 'Rate this Episode' }).waitFor();
  await page.keyboard.press('Escape');
  await button(page, 'Rate Episode').waitFor();

  await page.getByPlaceholder('Write a comment...').fill('  That clock! ');
  await button(page, 'Post comment').click();
  await page.getByText('That clock!', { exact: true }).and(page.locator('div')).waitFor();
  await button(page, /^Like, 0/)
    .first()
    .click();
  await button(page, /^Unlike, 1/)
    .first()
    .waitFor();
  await button(page, /^Reply/)
    .first()
    .click();
  await page.getByPlaceholder('Write a reply...').fill('And the square.');
  await button(page, 'Post').click();
  await page.getByText('And the square.').and(page.locator('div')).waitFor();
  await checkAccessibility(page);

  await button(page, 'More options').click();
  await button(page, 'Mark as Unwatched').click();
  await button(page, 'Mark as Watched').click({ trial: true });
  await button(page, 'View Next Episode').click();
  await page.getByText('S02E04', { exact: true }).waitFor();
});

test('an episode opens at the tap, and gives way to its series when its season cannot be loaded', async () => {
  const page = await openApp();
  let refuse = () => {};
  const isRefused = new Promise<void>((resolve) => (refuse = resolve));
  await page.route('**/functions/v1/tmdb-proxy', async (route) => {
    if (!route.request().postData()?.includes('/season/')) return route.continue();
    await isRefused;
    await route.abort();
  });
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  const series = page.getByRole('link', { name: /Tidewater Line/ });
  await series.waitFor();
  await page.route('**/rest/v1/watchlist?*', (route) => route.abort());
  await series.getByRole('button').click();
  await page.getByRole('heading', { name: 'Tidewater Line' }).waitFor();
  await checkAccessibility(page);
  refuse();
  // Its library row cannot be read either, but the tapped one had the progress.
  await page.getByText(/^You've watched \d+ of/).waitFor();
});

test('the ratings of a series are inspected in each view and shared', async () => {
  const page = await openUpNext();
  await button(page, 'Open Tidewater Line').click();
  await button(page, /IMDb/).click();
  await button(page, /^Season 2 episode 1, rating/).click();
  await page.getByText('S2 · E1').waitFor();
  await checkAccessibility(page);

  // The last episode has not aired: it lies at the end of the baseline.
  await page.getByRole('tab', { name: 'Timeline' }).click();
  const chart = page.getByRole('img', { name: /^Chart/ });
  const { width } = (await chart.boundingBox())!;
  await chart.click({ position: { x: width - 12, y: 192 } });
  await page.getByText('S2 · E10').waitFor();
  await checkAccessibility(page);

  await page.getByRole('tab', { name: 'Wrapped' }).click();
  await button(page, 'Season 2 episode 10, unrated').waitFor();
  await page.evaluate('navigator.share = async ({ text }) => { window.shared = text; }; 0');
  await button(page, 'Share').click();
  expect(await page.evaluate('window.shared')).toMatch(/^Tidewater Line — IMDb \d\.\d on Vondrel$/);
});

test('a slow mark shows behind the episode page once it ends', async () => {
  const page = await openUpNext();
  await button(page, 'Open Tidewater Line').click();
  await button(page, /EPISODES Season 2/).click();
  await button(page, /^3\. The Visitor/).click();
  let finish = () => {};
  const finished = new Promise<void>((resolve) => (finish = resolve));
  await page.route('**/watchlist?*', async (route) => {
    if (route.request().method() === 'PATCH') await finished;
    await route.continue();
  });
  const write = page.waitForRequest((request) => request.method() === 'PATCH');
  await button(page, 'Mark as Watched').click();
  await button(page, 'Just Now').click();
  await write;
  await button(page, 'Back').click();
  await page.getByText("You've watched 12 of").filter({ visible: true }).waitFor();
  finish();
  await page.getByText("You've watched 13 of").filter({ visible: true }).waitFor();
});
