import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

test('a newcomer on a laptop gets English, a centred column, and a focus that follows', async () => {
  const page = await openApp({ language: 'fa', path: '/english.html', device: 'laptop' });
  await signIn(page, 'demo');
  await tab(page, 'TV').click();

  const card = page.getByRole('link', { name: /Harbour Dogs/ });
  await card.press('Enter');
  await button(page.locator(':focus'), 'Back').waitFor();

  await button(page, /Season 1 2025/).press('Enter');
  await button(page.locator(':focus'), /Check all/).waitFor();

  await button(page, 'Thoughts').press('Enter');
  await page.locator(':focus').getByRole('heading', { name: 'Reviews' }).waitFor();

  await button(page, 'More').first().click();
  const sheet = page.getByRole('dialog');
  expect(await sheet.boundingBox()).toMatchObject({ x: 480, width: 480 });
  await checkAccessibility(page);
  await page.keyboard.press('Escape');
  await sheet.waitFor({ state: 'detached' });

  await button(page, 'Back').press('Enter');
  await card.and(page.locator(':focus')).waitFor();

  await tab(page, 'Together').click();
  await button(page, 'Follow Carmen Solís').press('Enter');
  await button(page, 'Unfollow Carmen Solís').and(page.locator(':focus')).waitFor();
});

test('the keys scroll a screen that has just opened, and a sheet gives the focus back or on', async () => {
  const page = await openApp({ device: 'laptop' });
  await signIn(page, 'demo');
  const journey = page.getByRole('heading', { name: 'Your Watch Journey' });
  await journey.waitFor();
  await page.keyboard.press('PageDown');
  await page.waitForFunction(
    (top) => top!.getBoundingClientRect().bottom < 0,
    await journey.elementHandle(),
  );

  await tab(page, 'Together').press('Space');
  await page.getByRole('tab', { name: 'Together' }).click();
  const opener = button(page, /Have an invite/);
  await opener.press('Enter');
  await page.getByRole('dialog').locator('input:focus').press('Escape');
  await opener.and(page.locator(':focus')).waitFor();

  await button(page, /^Harbour Watchers/).press('Enter');
  await button(page, 'Group menu').press('Enter');
  await button(page, 'Create Poll').press('Enter');
  await button(page.locator(':focus'), 'Add Option').waitFor();
});

test('a screen whose script does not arrive offers a retry', async () => {
  const page = await openApp({ device: 'laptop' });
  await page.route('**/WatchlistScreen-*.js', (route) => route.abort(), { times: 1 });
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await button(page, 'Try again').click();
  await page.getByText('Harbour Dogs').waitFor();
});
