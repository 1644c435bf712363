/** @jest-environment ./jest/newProjectEnvironment.js */
import type { Page } from 'playwright-core';

import { button, closeApp, openApp, signUp, skipFirstRun, tab } from './app';

afterAll(closeApp);

const ACCOUNT = ['first@vondrel.test', 'a-good-password'] as const;

/** On the sign-in screen; the sign-up screen below has fields of the same names. */
async function logIn(page: Page) {
  const [email, password] = ACCOUNT;
  await page.getByLabel('Email Address').filter({ visible: true }).fill(email);
  await page.getByLabel('Password', { exact: true }).filter({ visible: true }).fill(password);
  await button(page, 'Continue').click();
}

test('a new member confirms the address, has an anime filed as one, and finds lists to browse', async () => {
  const page = await openApp();
  await signUp(page, ...ACCOUNT);
  await page.getByRole('link', { name: 'Log In' }).click();
  await logIn(page);
  await page.getByText('Email not confirmed').waitFor();
  await button(page, 'OK').click();

  const inbox = await page.context().newPage();
  await inbox.goto(`${process.env.APP_URL}/mail`);
  await inbox.getByRole('link', { name: 'Confirm your address' }).click();
  await inbox.getByText('You can sign in now.').waitFor();
  await inbox.close();

  // Who has forgotten that is not told to wait for another mail.
  await page.getByRole('link', { name: 'Sign Up' }).click();
  await page.getByLabel('Email Address').last().fill(ACCOUNT[0]);
  await page.getByPlaceholder('At least 6 characters').fill('another-password');
  await page.getByRole('checkbox').click();
  await button(page, 'Create Account').click();
  await page.getByText('User already registered').waitFor();
  await button(page.getByRole('alertdialog'), 'Log In').click();
  await logIn(page);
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
