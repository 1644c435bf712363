import { button, checkAccessibility, closeApp, openApp, signUp, skipFirstRun, tab } from './app';

afterAll(closeApp);

test('a new member signs up, changes the language, leaves and comes back', async () => {
  const page = await openApp();
  const email = `journey-${Date.now()}@vondrel.test`;
  await signUp(page, email, 'a-good-password');
  await skipFirstRun(page);

  await tab(page, 'Profile').click();
  await button(page, 'Preferences').click();
  await page.getByRole('radio', { name: 'فارسی' }).click();
  await page.getByRole('alertdialog').getByRole('button').click();
  await page.waitForFunction(() => document.documentElement.dir === 'rtl');

  await tab(page, 'پروفایل').click();
  await button(page, 'خروج از حساب').click();
  await page.getByPlaceholder('ایمیل خود را وارد کنید').fill(email);
  await page.getByPlaceholder('رمز عبور را وارد کنید').fill('wrong');
  await button(page, 'ادامه').click();
  await page.getByRole('alertdialog').getByText('Invalid login credentials').waitFor();
  await checkAccessibility(page);
  await page.keyboard.press('Escape');
  await page.getByPlaceholder('رمز عبور را وارد کنید').fill('a-good-password');
  await button(page, 'ادامه').click();
  await tab(page, 'پروفایل').waitFor();
});
