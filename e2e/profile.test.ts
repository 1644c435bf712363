import type { Page } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const photo = (page: Page) => button(page, 'Change profile photo').locator('img');

test('a member edits the profile, changes the cover and removes the photo for good', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Profile').click();
  await page.getByText('Your watching DNA').waitFor();
  await checkAccessibility(page);

  await button(page, 'Change cover photo').click();
  await page.getByPlaceholder('Search a movie or show…').fill('Tidewater');
  await button(page, /^Tidewater Line/).click();
  await button(page, 'Tidewater Line 1').waitFor();
  await checkAccessibility(page);
  await button(page, 'Tidewater Line 1').click();

  await button(page, 'Edit Profile').click();
  await page.getByLabel('Username').fill('carmen_sol');
  await page.getByText('That username is taken.').waitFor();
  await page.getByLabel('Username').fill('@Mina_New');
  await page.getByText('Username is available').waitFor();
  await button(page, '+ Add Link').click();
  await button(page, 'TikTok').click();
  await page.getByLabel('Link address').fill('tiktok.com/@mina');
  await button(page, 'Add').click();
  // The closing sheet returns the focus, which would scroll the photo away in the middle of a tap.
  await page.locator('button:focus', { hasText: '+ Add Link' }).waitFor();
  await button(page, 'Edit photo').click();
  await button(page, /^From Movies/).click();
  await page.getByRole('tab', { name: 'Actors' }).click();
  await page
    .getByRole('button')
    .filter({ has: page.locator('img') })
    .first()
    .click();
  await button(page, /\D 1$/).click();
  await page.getByText('https://tiktok.com/@mina').waitFor();
  await checkAccessibility(page);
  await button(page, 'Save').click();
  await page.getByText('@mina_new').waitFor();
  expect(await photo(page).last().getAttribute('src')).toContain('/avatar-');

  await button(page, 'Edit Profile').click();
  await button(page, 'Edit photo').click();
  await button(page, 'Remove Photo').click();
  await button(page, 'Save').click();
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

  await button(page, 'Reset Watching Data').click();
  await button(page.getByRole('alertdialog'), 'Cancel').dblclick();
  expect(await page.getByRole('alertdialog').count()).toBe(0);

  await button(page, 'Clear Library').click();
  // A double tap answers only the first question.
  await button(page.getByRole('alertdialog'), 'Clear Library').dblclick();
  await button(page, 'Yes, Clear Everything').click();
  await page.getByText(/^Removed \d+ titles/).waitFor();
  await page.keyboard.press('Escape');
  await page.getByText('No taste data yet').waitFor();
});
