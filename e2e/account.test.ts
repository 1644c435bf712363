import { button, checkAccessibility, closeApp, openApp, signUp, skipFirstRun, tab } from './app';

afterAll(closeApp);

test('a new member signs up, changes theme and language, leaves and comes back', async () => {
  const page = await openApp();
  const bars = (color: string) =>
    page.locator(`meta[name=theme-color][content="${color}"]`).waitFor({ state: 'attached' });
  const email = `journey-${Date.now()}@vondrel.test`;
  await signUp(page, email, 'a-good-password');
  await skipFirstRun(page);

  await tab(page, 'Profile').click();
  await page.getByRole('switch', { name: 'Dark appearance' }).click();
  await bars('#FAFAF7');
  await button(page, 'Preferences').click();
  await page.getByRole('radio', { name: 'فارسی' }).click();
  await page.getByRole('alertdialog').getByRole('button').click();
  await page.waitForFunction(() => document.documentElement.dir === 'rtl');

  await tab(page, 'پروفایل').click();
  await button(page, 'خروج از حساب').click();
  await page.getByPlaceholder('ایمیل خود را وارد کنید').fill(email);
  await bars('#0A0A0C');
  await page.getByPlaceholder('رمز عبور را وارد کنید').fill('wrong');
  await button(page, 'ادامه').click();
  await page.getByRole('alertdialog').getByText('Invalid login credentials').waitFor();
  await checkAccessibility(page);
  await page.keyboard.press('Escape');
  await page.getByPlaceholder('رمز عبور را وارد کنید').fill('a-good-password');
  await button(page, 'ادامه').click();
  await tab(page, 'پروفایل').waitFor();
});
