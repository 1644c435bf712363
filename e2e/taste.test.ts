import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

test('a newcomer answers the short wizard, and then a mood brings picks', async () => {
  const page = await openApp();
  await signIn(page, 'friend');
  await button(page, /Let’s go/).click();

  // Earlier answers that cannot be read must not open an empty wizard.
  await button(page, 'Answer them').waitFor();
  await page.route(
    /profiles.*taste_dealbreakers/,
    (route) => route.fulfill({ status: 400, json: { message: 'refused' } }),
    { times: 1 },
  );
  await button(page, 'Answer them').click();
  await button(page, 'Try again').click();

  for (const name of ['Comedy', 'Crime', 'Mystery'])
    await page.getByRole('checkbox', { name }).check();
  await checkAccessibility(page);
  await button(page, 'Continue').click();
  await page.locator(':focus').getByRole('heading', { name: 'Your favourites' }).waitFor();
  for (let picked = 0; picked < 5; picked++) {
    await page.getByRole('checkbox', { checked: false }).first().click();
    expect(await button(page, 'Finish').isDisabled()).toBe(true);
    await page.getByRole('radio', { name: 'Seen it', checked: false }).click();
  }
  await checkAccessibility(page);
  await button(page, 'Finish').click();
  await page.getByText('Badge earned — Taste Architect').waitFor();
  await button(page, 'See your taste report').click();
  await page.getByText('Use the app, and this page fills itself in.').waitFor();
  await checkAccessibility(page);

  await tab(page, 'Home').click();
  await button(page, /Set my mood/).click();
  await button(page, /^Make me laugh/).click();
  await page.getByText('Make me laugh, in your lane').waitFor();
  await page.getByText('MODEL PICK', { exact: true }).first().waitFor();
  await checkAccessibility(page);
  await button(page, 'Back').click();
  await page.getByText('Your picks are ready').waitFor();
});

test('a series in the library gets a recap, which can be rated', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await button(page, 'Ask AI about Salted Plum Days').last().click();
  const sheet = page.getByRole('dialog');
  await button(sheet, 'Recap the season so far').click();
  await sheet.getByText(/^Episode 1, /).waitFor();
  await button(sheet, 'This was helpful').click();
  await sheet.getByRole('button', { name: 'This was helpful', pressed: true }).waitFor();
});
