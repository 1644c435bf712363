import type { Page } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

/** A button on the card of a film. */
function buttonOf(page: Page, title: string, name: string) {
  const card = page
    .locator('div', { has: page.getByText(title, { exact: true }) })
    .filter({ has: button(page, name) })
    .last();
  return button(card, name);
}

async function openMovies() {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Movies').click();
  return page;
}

test('a film is ticked off the watchlist, and the tick is undone', async () => {
  const page = await openMovies();
  await page.getByText('36 Movies').waitFor();
  await checkAccessibility(page);

  await buttonOf(page, 'Paper Sharks', 'Mark as watched').click();
  await page.getByText('Just Now').click();
  await button(page, 'Skip').click();
  await page.getByText('✓ Paper Sharks moved to Watched').waitFor();
  await page.getByText('35 Movies').waitFor();
  await button(page, 'UNDO').click();
  await page.getByText('36 Movies').waitFor();

  await button(page, 'List view').click();
  await button(page, 'Start watching Paper Sharks').click();
  await button(page, 'Pause Paper Sharks').waitFor();
});

test('a release is planned and unplanned; its check mark never deletes a watched film', async () => {
  const page = await openMovies();
  const title = 'The Last Cable Car';
  await page.getByPlaceholder('Search in Watchlist').fill(title);
  await buttonOf(page, title, 'Mark as watched').click();
  await page.getByText("Don't Remember").click();
  await button(page, 'Skip').click();
  await page.getByText('No movies match your search.').waitFor();

  await page.getByRole('tab', { name: 'Digital' }).click();
  await buttonOf(page, title, 'Remove from Plan to Watch').waitFor();
  await page.getByPlaceholder('Search in digital').fill(title);
  await page.getByText('Solar Winter').waitFor({ state: 'detached' });
  await button(page, 'Remove from Plan to Watch').click();
  await page.getByText(`${title} is already in your library`).waitFor();
  await checkAccessibility(page);

  // The chart names a film of which the backend has no record.
  await page.route('**/box_office_weekly?*movies*', async (route) => {
    const [first] = await (await route.fetch()).json();
    await route.fulfill({ json: [{ ...first, movies: null }] });
  });
  await page.getByRole('tab', { name: 'Theaters' }).click();
  await buttonOf(page, '…', 'Add to Plan to Watch').click();
  await page.getByText('✓ Movie added to Plan to Watch').waitFor();
  await buttonOf(page, '…', 'More options').click();
  await button(page, 'Remove from Library').waitFor();
  await page.keyboard.press('Escape');
  await buttonOf(page, '…', 'Remove from Plan to Watch').click();
  await page.getByText('Movie removed from Plan to Watch').waitFor();
});
