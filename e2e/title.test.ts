import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

test('a season marked with an earlier day is kept, and wakes the series in the library', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await page.getByRole('tab', { name: 'Paused' }).click();
  await page.getByText('Motel Meridian').click();
  await page.getByText("You've watched 5 of 20 episodes").waitFor();
  await checkAccessibility(page);

  // Dismissing the date picker returns to the question; cancelling that undoes the ticks.
  const markSeason = button(page, 'Season 1: Mark as watched');
  await markSeason.click();
  await button(page, 'Other Date...').click();
  await page.getByRole('dialog', { name: 'Date' }).press('Escape');
  await button(page, 'Cancel').click();
  await page.getByText("You've watched 5 of 20 episodes").waitFor();

  const day = new Date(Date.now() - 10 * 86_400_000);
  await markSeason.click();
  await button(page, 'Other Date...').click();
  await page.getByLabel('Date', { exact: true }).last().fill(day.toISOString().slice(0, 10));
  await checkAccessibility(page);
  await button(page, 'OK').click();
  await page.getByText("You've watched 10 of 20 episodes").waitFor();

  await button(page, 'Back').click();
  await page.getByRole('tab', { name: 'Continue' }).click();
  await page.getByRole('link', { name: /Motel Meridian.*S02 \| E01/s }).waitFor();
});
