import { checkAccessibility, closeApp, openApp, tab } from './app';

afterAll(closeApp);

test('a new member signs up, changes the language, leaves and comes back', async () => {
  const page = await openApp();
  const email = `journey-${Date.now()}@vondrel.test`;
  await page.getByRole('link', { name: 'Sign Up' }).click();
  await page.getByLabel('Email Address').last().fill(email);
  await page.getByPlaceholder('At least 6 characters').fill('a-good-password');
  await page.getByRole('checkbox').click();
  await checkAccessibility(page);
  await page.getByRole('button', { name: 'Create Account' }).click();
  await page.getByRole('alertdialog', { name: 'Signed up' }).press('Escape');
  await page.getByRole('button', { name: 'Start fresh' }).click();
  for (const step of [2, 3, 4, 5, 6]) {
    await page.getByRole('progressbar', { name: `Step ${step} of 7` }).waitFor();
    await page.getByRole('button', { name: 'Skip for now' }).click();
  }
  await page.getByRole('button', { name: 'Start Watching' }).click();

  await tab(page, 'Profile').click();
  await page.getByRole('button', { name: 'Preferences' }).click();
  await page.getByRole('radio', { name: 'فارسی' }).click();
  await page.getByRole('alertdialog').getByRole('button').click();
  await page.waitForFunction(() => document.documentElement.dir === 'rtl');

  await tab(page, 'پروفایل').click();
  await page.getByRole('button', { name: 'خروج از حساب' }).click();
  await page.getByPlaceholder('ایمیل خود را وارد کنید').fill(email);
  await page.getByPlaceholder('رمز عبور را وارد کنید').fill('wrong');
  await page.getByRole('button', { name: 'ادامه' }).click();
  await page.getByRole('alertdialog').getByText('Invalid login credentials').waitFor();
  await checkAccessibility(page);
  await page.keyboard.press('Escape');
  await page.getByPlaceholder('رمز عبور را وارد کنید').fill('a-good-password');
  await page.getByRole('button', { name: 'ادامه' }).click();
  await tab(page, 'پروفایل').waitFor();
});
