/** @jest-environment ./jest/newProjectEnvironment.js */
import { closeApp, openApp, signUp, skipFirstRun, tab } from './app';

afterAll(closeApp);

test('in a new project an anime is ticked and filed as one, and there are lists to browse', async () => {
  const page = await openApp();
  await signUp(page, 'first@vondrel.test', 'a-good-password');
  await skipFirstRun(page);
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });

  // TMDB gives its genres in Persian.
  await tab(page, 'Search').click();
  await page.getByPlaceholder(/^Search movies/).fill('sky lantern');
  await page.getByRole('link', { name: /Sky Lantern Brigade/ }).click();
  await button('Season 1: Mark as watched').click();
  await button('Just Now').click();
  await page.getByText("You've watched 12 of 24 episodes").waitFor();

  await tab(page, 'TV').click();
  const card = page.getByRole('link', { name: /گردان فانوس‌های آسمان/ });
  await card.waitFor();
  await button('Filter: All shows').click();
  await page.getByRole('dialog').getByText('Anime').click();
  await button('Filter: Anime').waitFor();
  await card.waitFor();

  await tab(page, 'Search').click();
  await button('Back').click();
  await button('Clear search').click();
  await page.getByRole('link', { name: 'Netflix' }).click();
  await button(/^Arrange/).waitFor();
  await button('Back').click();
  await button(/^Collections/).click();
  await button(/Seasonal Anime/).click();
  await page.getByRole('link', { name: /Clockwork Tanuki/ }).waitFor();
});
