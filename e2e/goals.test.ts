import type { Page } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

async function openGoals(page: Page) {
  await tab(page, 'Profile').click();
  await button(page, /^(Weekly )?Goal$/).click();
}

test('a goal is set in the wizard, filled by hand and found completed in the history', async () => {
  const page = await openApp();
  await signIn(page, 'freya_d');
  await openGoals(page);
  await button(page, 'New Goal').click();
  await page.getByRole('radio', { name: /Specific Movie/ }).click();
  await checkAccessibility(page);
  await button(page, 'Next').click();

  // A film that nobody has seen yet, so the goal starts at none.
  await button(page.getByRole('main'), 'Search').click();
  await page.getByPlaceholder('Search movies…').fill('A Field of Radios');
  await page.getByRole('dialog').getByText('A Field of Radios', { exact: true }).click();
  await checkAccessibility(page);
  await button(page, 'Done · 1 added').click();
  await button(page, 'Increase: Movies to watch').click();
  await button(page, 'Next').click();
  await page.getByRole('tab', { name: 'Saturday' }).click();
  await checkAccessibility(page);
  await button(page, 'Create Goal').click();

  for (const count of ['0 / 2 Movies', '1 / 2 Movies']) {
    await page.getByText(count).filter({ visible: true }).waitFor();
    await checkAccessibility(page);
    await button(page, 'Add Progress').click();
    await button(page, 'Add 1 Movie').click();
  }
  await page.getByText("You don't have a weekly goal yet").waitFor();
  await button(page, 'New Goal').click();
  await button(page, 'Next').click();
  await page.getByText('Episodes per week').waitFor();
  await button(page, 'Next').last().click();

  // Back during a slow save: the wizard still closes.
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(/goal_state/, (route) => released.then(() => route.continue()));
  // In one step, as the app saves on the device after 1.5 seconds without a response.
  const back = await button(page, 'Back').elementHandle();
  await button(page, 'Create Goal').evaluate((create: HTMLElement, other) => {
    create.click();
    (other as HTMLElement).click();
  }, back);
  await button(page, 'Saving…').waitFor({ state: 'detached' });
  release();
  await button(page, 'Goal History').click();
  await page.getByText('Completed', { exact: true }).filter({ visible: true }).waitFor();
  await button(page, 'View Statistics').click();
  await page.getByRole('group', { name: 'Goals completed: 1' }).waitFor();

  // While the backend does not respond, the history comes from the device.
  await page.route(/goal_state/, () => {});
  await button(page, 'Back').click();
  await page
    .getByText('Completed', { exact: true })
    .filter({ visible: true })
    .waitFor({ timeout: 12_000 });
});
