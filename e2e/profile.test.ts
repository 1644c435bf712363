import type { Page } from 'playwright-core';

import { checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).click();
const photo = (page: Page) =>
  page.getByRole('button', { name: 'Change profile photo' }).locator('img');

test('a member edits the profile, changes the cover and removes the photo for good', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Profile').click();
  await page.getByText('Your watching DNA').waitFor();
  await checkAccessibility(page);

  await press(page, 'Change cover photo');
  await page.getByPlaceholder('Search a movie or show…').fill('Tidewater');
  await press(page, /^Tidewater Line/);
  await page.getByRole('button', { name: 'Tidewater Line 1', exact: true }).waitFor();
  await checkAccessibility(page);
  await press(page, 'Tidewater Line 1');

  await press(page, 'Edit Profile');
  await page.getByLabel('Username').fill('carmen_sol');
  await page.getByText('That username is taken.').waitFor();
  await page.getByLabel('Username').fill('@Mina_New');
  await page.getByText('Username is available').waitFor();
  await press(page, '+ Add Link');
  await press(page, 'TikTok');
  await page.getByLabel('Link address').fill('tiktok.com/@mina');
  await press(page, 'Add');
  // The closing sheet returns the focus, which would scroll the photo away in the middle of a tap.
  await page.locator('button:focus', { hasText: '+ Add Link' }).waitFor();
  await press(page, 'Edit photo');
  await press(page, /^From Movies/);
  await page.getByRole('tab', { name: 'Actors' }).click();
  await page
    .getByRole('button')
    .filter({ has: page.locator('img') })
    .first()
    .click();
  await press(page, /\D 1$/);
  await page.getByText('https://tiktok.com/@mina').waitFor();
  await checkAccessibility(page);
  await press(page, 'Save');
  await page.getByText('@mina_new').waitFor();
  expect(await photo(page).last().getAttribute('src')).toContain('/avatar-');

  await press(page, 'Edit Profile');
  await press(page, 'Edit photo');
  await press(page, 'Remove Photo');
  await press(page, 'Save');
  await page.getByText('@mina_new').waitFor();
  expect(await photo(page).count()).toBe(0);
});

test('a profile that cannot be read ends in a retry, and the library can be cleared', async () => {
  const page = await openApp();
  await signIn(page, 'friend');
  const profileRead = /profiles\?select=username%2Cdisplay_name%2Cbio/;
  await page.route(profileRead, (route) => route.fulfill({ status: 400, json: { message: 'No' } }));
  await tab(page, 'Profile').click();
  await page.getByText("Couldn't load profile").waitFor();
  await page.unroute(profileRead);
  await page.getByRole('alert').getByRole('button').click();
  await page.getByText('Top Genres').waitFor();

  await press(page, 'Reset Watching Data');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).dblclick();
  expect(await page.getByRole('alertdialog').count()).toBe(0);

  await press(page, 'Clear Library');
  // A double tap answers only the first question.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Clear Library' }).dblclick();
  await press(page, 'Yes, Clear Everything');
  await page.getByText(/^Removed \d+ titles/).waitFor();
  await page.keyboard.press('Escape');
  await page.getByText('No taste data yet').waitFor();
});
