import type { Page } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, signUp, tab } from './app';
import { pickSample } from './importSamples';

afterAll(closeApp);

async function reachStep(page: Page, step: number) {
  await page.getByRole('progressbar', { name: `Step ${step} of 7` }).waitFor();
  await checkAccessibility(page);
}

async function pickTiles(page: Page, count: number) {
  for (let tile = 0; tile < count; tile++) await page.getByRole('checkbox').nth(tile).click();
}

/** The choices that the first run sends to the profile when its last button is pressed. */
async function finish(page: Page, label: string) {
  const saved = page.waitForResponse(
    (response) => !!response.request().postData()?.includes('onboarding_preferences'),
  );
  await button(page, label).click();
  expect((await saved).ok()).toBe(true);
  return (await saved).request().postDataJSON().onboarding_preferences;
}

test('a new member imports a TV Time export on the way in and lands on a full Home', async () => {
  const page = await openApp();
  await signIn(page, 'new');
  await reachStep(page, 1);
  await button(page, /Import my library/).click();
  await reachStep(page, 2);
  await button(page, /TV Time/).click();
  await reachStep(page, 3);

  const browse = button(page, 'Browse export file');
  await pickSample(page, browse, 'not-an-export.json');
  await page.getByText("This doesn't appear to be a valid TV Time export").waitFor();
  await pickSample(page, browse, 'tvtime-empty.zip');
  await page.getByText('No TV Time data was found inside the archive.').waitFor();
  await button(page, 'Try again').click();

  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/rest/v1/watch_log*', (route) => released.then(() => route.continue()));
  await pickSample(page, browse, 'tvtime.zip');
  await page.getByText('Episodes processed').waitFor();
  await page.goBack();
  await reachStep(page, 5);
  release();

  await page.getByText('IMPORTED TO YOUR LIBRARY').waitFor({ timeout: 60_000 });
  await page.getByText(/53\s*TV Shows/).waitFor();
  await reachStep(page, 7);
  expect(await finish(page, 'Start Tracking')).toMatchObject({
    flow: 'import',
    notifications: null,
  });
  await page.getByText('Continue Tracking').waitFor();
  await page
    .getByText(/^S\d+.*E\d+/)
    .first()
    .waitFor();

  await page.reload();
  await tab(page, 'Profile').waitFor();
});

test('a new member starts fresh, and the choices are saved in the order of picking', async () => {
  const page = await openApp();
  await signUp(page, 'fresh@vondrel.test', 'a-good-password');
  // The dialog outlives the screen that opened it.
  await button(page.locator(':focus'), /Start fresh/).waitFor();
  await button(page, /Start fresh/).click();

  const tick = (name: string) => page.getByRole('checkbox', { name }).click();
  await reachStep(page, 2);
  for (const genre of ['Action', 'Sci-Fi', 'Drama', 'Action']) await tick(genre);
  expect(await button(page, 'Continue (2 selected)').isDisabled()).toBe(true);
  await tick('Action');
  await button(page, 'Continue (3 selected)').click();
  await reachStep(page, 3);
  await tick('MUBI');
  await button(page, 'Skip for now').click();
  await reachStep(page, 4);
  await pickTiles(page, 4);
  expect(await button(page, 'Continue').isDisabled()).toBe(true);
  await page.getByRole('tab', { name: 'TV Shows' }).click();
  await pickTiles(page, 1);
  await button(page, 'Continue').click();
  await reachStep(page, 5);
  await pickTiles(page, 1);
  expect(await page.getByRole('checkbox').count()).toBe(18);
  await button(page, 'Continue (1 selected)').click();

  await reachStep(page, 6);
  await page.route('**/notification_type_settings*', (route) =>
    route.request().postData()?.includes('new_trailers')
      ? route.fulfill({ status: 400, json: { message: 'refused' } })
      : route.continue(),
  );
  await tick('New Series');
  await tick('New Trailers');
  await page.getByRole('alertdialog', { name: "Couldn't save" }).press('Escape');
  await page.getByRole('checkbox', { name: 'New Trailers', checked: true }).waitFor();
  await button(page, 'Continue').click();

  await reachStep(page, 7);
  const choices = await finish(page, 'Start Watching');
  expect(choices).toMatchObject({
    flow: 'fresh',
    genres: ['scifi', 'drama', 'action'],
    providers: ['mubi'],
    favorites: ['movie', 'movie', 'movie', 'movie', 'tv'].map((mediaType) => ({ mediaType })),
    people: [{ name: expect.any(String) }],
    notifications: { enabled: true, typesOn: 5 },
  });
  await tab(page, 'Profile').waitFor();
});

test('an import from the profile that loses the connection is completed by a second run', async () => {
  const page = await openApp();
  await signIn(page, 'empty');
  await tab(page, 'Profile').click();
  await button(page, 'Import from TV Time').click();
  await page.getByText('How do I export my data?').waitFor();
  await checkAccessibility(page);

  await page.route('**/rest/v1/watch_log*', (route) => route.abort());
  await pickSample(page, button(page, 'Import from TV Time'), 'tvtime.zip');
  await page.getByText('The connection was lost.').waitFor({ timeout: 60_000 });
  await page.unroute('**/rest/v1/watch_log*');
  await button(page, 'Try again').click();
  await page.getByLabel('Debug: check a show').fill('nothing');
  await button(page, 'Check this name').click();
  await page.getByText('No history found for "nothing".').waitFor();

  await pickSample(page, button(page, 'Import from TV Time'), 'tvtime.zip');
  // The celebration of the new badges ends on their screen.
  await page.getByText(/\d+ Badges Earned/).waitFor({ timeout: 60_000 });
  await button(page, 'Back').click();
  await button(page, 'View unmatched titles').click();
  await page.getByRole('dialog').getByText('Quokka Nights').waitFor();
  await checkAccessibility(page);
  await button(page, 'Done').click();
  await button(page, 'Explore My Library').click();
  await page.getByRole('tab', { name: 'All' }).waitFor();
});
