import { button, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

test('Google signs a member in once the consent page agrees', async () => {
  const page = await openApp();
  // As in Safari: the address takes longer than the press, and only the press opens a window.
  await page.evaluate(() => {
    const digest = crypto.subtle.digest.bind(crypto.subtle);
    crypto.subtle.digest = async (...input) => {
      await new Promise((resolve) => setTimeout(resolve));
      return digest(...input);
    };
    const open = window.open.bind(window);
    const names = new Set<string | undefined>();
    window.open = (url, name, features) => {
      if (!window.event && !names.has(name)) return null;
      names.add(name);
      return open(url, name, features);
    };
  });
  const google = button(page, 'Continue with Google');
  const answer = async (choice: string) => {
    const [consent] = await Promise.all([page.waitForEvent('popup'), google.click()]);
    await button(consent, choice).click();
  };
  await answer('Refuse');
  await page.getByRole('alertdialog', { name: 'Google sign-in failed' }).press('Escape');
  await answer('demo@vondrel.test');
  await tab(page, 'Profile').waitFor();
});

test('Enter pressed twice sends one sign-in, and a server error is put into words', async () => {
  const page = await openApp();
  let requests = 0;
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  await page.route(/auth\/v1\/token/, async (route) => {
    requests += 1;
    await released;
    await route.fulfill({ status: 503 });
  });
  await signIn(page, 'demo');
  await page.getByLabel('Password', { exact: true }).press('Enter');
  release();
  await page.getByText('The server is not responding.').waitFor();
  expect(requests).toBe(1);
});

test('a forgotten password has a link mailed', async () => {
  const page = await openApp();
  await page.getByLabel('Email Address').fill(' demo@vondrel.test ');
  await button(page, 'Forgot password?').click();
  await page.getByRole('alertdialog', { name: 'Check your inbox' }).waitFor();
  await page.goto(`${process.env.APP_URL}/mail`);
  await page.getByRole('row', { name: 'demo@vondrel.test' }).getByRole('link').click();
  await page.waitForURL('**/auth/callback?next=%2Freset-password');
});

test("the browser's back button closes a screen or a sheet, not the app", async () => {
  const page = await openApp({ path: '/mail' });
  await page.goto(process.env.APP_URL!);
  await page.getByRole('link', { name: 'Sign Up' }).click();
  await page.getByRole('link', { name: 'Log In' }).click();
  // The first sign-in screen again, not a second one on top.
  await page.getByText('Create your account').waitFor({ state: 'detached' });
  await page.getByRole('link', { name: 'Sign Up' }).click();
  await page.getByText('Create your account').waitFor();
  await page.goBack();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await page.goBack();
  await page.locator('[aria-label=Home][aria-pressed=true]').waitFor();

  await page.reload();
  await tab(page, 'TV').waitFor();
  await page.goBack();
  await page.waitForURL('**/mail');
  await page.goForward();

  const feedbackText = page.getByPlaceholder(/^What happened/);
  await button(page, 'Send feedback').click();
  await page.getByRole('dialog').waitFor();
  // The sheet refuses to close during its first 400 ms.
  await page.waitForTimeout(400);
  await page.goBack();
  await feedbackText.waitFor({ state: 'detached' });
});

test('where the browser blocks its storage, Google signs a member in, and in English', async () => {
  const context = (await openApp()).context();
  await context.addInitScript(() => {
    const get = () => {
      throw new DOMException('Access is denied.', 'SecurityError');
    };
    Object.defineProperty(window, 'localStorage', { get, configurable: true });
  });
  const page = await context.newPage();
  await page.goto(`${process.env.APP_URL}/english.html`);
  const google = button(page, 'Continue with Google');
  const [consent] = await Promise.all([page.waitForEvent('popup'), google.click()]);
  await button(consent, 'demo@vondrel.test').click();
  await tab(page, 'Profile').waitFor();
});
