/** @jest-environment ./jest/newProjectEnvironment.js */
import { button, closeApp, openApp, signUp, skipFirstRun, tab } from './app';

afterAll(closeApp);

test('in a new project an anime is ticked and filed as one, and there are lists to browse', async () => {
  const page = await openApp();
  await signUp(page, 'first@vondrel.test', 'a-good-password');
  await skipFirstRun(page);

  // TMDB gives its genres in Persian.
  await tab(page, 'Search').click();
  await page.getByPlaceholder(/^Search movies/).fill('sky lantern');
  await page.getByRole('link', { name: /Sky Lantern Brigade/ }).click();
  await button(page, 'Season 1: Mark as watched').click();
  await button(page, 'Just Now').click();
  await page.getByText("You've watched 12 of 24 episodes").waitFor();

  await tab(page, 'TV').click();
  const card = page.getByRole('link', { name: /گردان فانوس‌های آسمان/ });
  await card.waitFor();
  await button(page, 'Filter: All shows').click();
  await page.getByRole('dialog').getByText('Anime').click();
  await button(page, 'Filter: Anime').waitFor();
  await card.waitFor();

  await tab(page, 'Search').click();
  await button(page, 'Back').click();
  await button(page, 'Clear search').click();
  await page.getByRole('link', { name: 'Netflix' }).click();
  await button(page, /^Arrange/).waitFor();
  await button(page, 'Back').click();
  await button(page, /^Collections/).click();
  await button(page, /Seasonal Anime/).click();
  await page.getByRole('link', { name: /Clockwork Tanuki/ }).waitFor();
});
