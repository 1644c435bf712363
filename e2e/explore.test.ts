import type { Page } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const planButton = (page: Page, action: 'Add to' | 'Remove from', title: string) =>
  button(page, `${action} Plan to Watch`).and(page.locator(`[aria-description="${title}"]`));

async function openExplore() {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Search').click();
  return { page, box: page.getByPlaceholder(/^Search movies/) };
}

test('a search plans a title, spares a watched one, and leads to a person to follow', async () => {
  const { page, box } = await openExplore();
  await box.fill('the');
  await planButton(page, 'Add to', 'The Paper Boxer').waitFor();
  // A finger that scrolls the results closes a phone's keyboard.
  const devTools = await page.context().newCDPSession(page);
  const moveFinger = (type: 'touchStart' | 'touchMove', y: number) =>
    devTools.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: 200, y }] });
  await moveFinger('touchStart', 600);
  for (const y of [560, 520, 480]) await moveFinger('touchMove', y);
  await page.locator('input:focus').waitFor({ state: 'detached' });
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });

  await box.fill('mirror lake');
  await page.getByRole('tab', { name: 'Movie' }).click();
  await page.getByRole('heading', { name: 'Movies' }).waitFor();
  await planButton(page, 'Add to', 'Mirror Lake Road').click();
  await planButton(page, 'Remove from', 'Mirror Lake Road').click();
  await planButton(page, 'Add to', 'Mirror Lake Road').waitFor();

  await page.getByRole('tab', { name: 'Top' }).click();
  await box.fill('tidewater line');
  await planButton(page, 'Remove from', 'Tidewater Line').click();
  await page.getByText('Tidewater Line is already in your library').waitFor();
  await planButton(page, 'Remove from', 'Tidewater Line').waitFor();
  await checkAccessibility(page);

  await box.fill('dorian vale');
  await page.getByRole('link', { name: /Dorian Vale/ }).click();
  await page.getByText('Your Library', { exact: true }).waitFor();
  await checkAccessibility(page);
  const saved = page.waitForResponse(
    (response) =>
      response.url().includes('followed_entities') && response.request().method() === 'POST',
  );
  await button(page, 'Follow').click();
  await saved;
  await button(page, 'Back').click();

  await button(page, 'Clear search').click();
  await page.getByText('Recently Searched').waitFor();
  await checkAccessibility(page);
  await page.getByRole('link', { name: /Dorian Vale/ }).click();
  await button(page, 'Following').waitFor();
});

test('browsing by rating, and through a studio’s titles', async () => {
  const { page } = await openExplore();
  await button(page, 'Advanced search').click();
  await page.getByRole('dialog').waitFor();
  await button(page, /IMDb Rating/).click();
  await page.getByRole('dialog', { name: 'IMDb Rating' }).waitFor();
  await checkAccessibility(page);
  await page.getByRole('radio', { name: '7.0+' }).click();
  await button(page, 'Show results').click();
  await page
    .getByText(/ · IMDb [789]\./)
    .first()
    .waitFor();
  await button(page, 'Clear filters').click();

  await page.getByRole('link', { name: 'Lantern Works' }).click();
  await button(page, 'All').first().click();
  // The second tap must not reach the poster under the busy button.
  await button(page, 'Add to Plan to Watch').first().dblclick();
  await page.getByText(/added to Plan to Watch$/).waitFor();
  await checkAccessibility(page);
  await button(page, 'TV Shows').click();
  await page.getByText('Nothing found right now.').waitFor();
});

test('a premiere is planned from the library’s New segment', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await page.getByRole('tab', { name: 'New' }).click();
  await button(page, 'List view').click();
  await planButton(page, 'Add to', 'Second Wind').click();
  await page.getByText('✓ Second Wind added to Plan to Watch').waitFor();
  expect(await planButton(page, 'Add to', 'Second Wind').count()).toBe(0);

  await button(page, 'Filter: All shows').click();
  await page.getByRole('dialog').getByText('Anime').click();
  await page.getByText(/^Anime that started/).waitFor();
  expect(await page.getByRole('link', { name: /Second Wind/ }).count()).toBe(0);
});
