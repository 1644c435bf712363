import { eventually } from '@backend/testing/eventually';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

test('a post is liked and answered, its author followed, and only an own post hidden', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Together').click();
  await page.getByText('4 watching now').waitFor();

  const post = page.getByRole('article').filter({ hasText: 'The tide tables' });
  const showTab = (name: string) => page.getByRole('tab', { name }).click();
  await showTab('Following');
  await post.waitFor();
  await showTab('For you');
  await button(post, /^Like(,|$)/).click();
  await button(post, 'Comment').click();
  await page.getByPlaceholder('Add a comment…').fill('I knew it!');
  await button(page, 'Send comment').click();
  await page.getByPlaceholder('Add a comment…').waitFor();
  await post.getByText('I knew it!').waitFor();
  await checkAccessibility(page);

  // The other tab loaded the post before the like and the comment.
  await post.locator('input:not([readonly])').waitFor();
  const likes = await button(post, /^Like,/).getAttribute('aria-label');
  await showTab('Following');
  await page.getByText('People currently watching').waitFor({ state: 'detached' });
  await button(post, likes!).waitFor();
  await post.getByText('I knew it!').waitFor();
  await showTab('For you');

  // On the second page.
  const oldest = page.getByText('3w ago').last();
  await page.mouse.move(200, 600);
  await eventually(async () => {
    await page.mouse.wheel(0, 3000);
    expect(await oldest.isVisible()).toBe(true);
  });
  await page.mouse.wheel(0, -100_000);

  await button(page, 'More').waitFor();
  expect(await button(page, 'More').count()).toBe(1);
  await button(page, 'More').click();
  await button(page, 'Hide from Feed').click();
  await page.getByText('That last scene on the pier!').waitFor({ state: 'detached' });

  // Until the profile has loaded, its follow button takes no tap.
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/rpc/get_public_profile_discovery', (route) =>
    held.then(() => route.continue()),
  );
  // Near the follow button, which covers a corner of the picture.
  await button(page, 'Open Nadia Weiss')
    .first()
    .click({ position: { x: 20, y: 34 } });
  expect(await button(page, 'Follow').isDisabled()).toBe(true);
  release();
  await button(page, 'Follow').click();
  await button(page, 'Following').waitFor();
  await checkAccessibility(page);
  await button(page, /Followers/).click();
  await page.getByRole('link', { name: /@mina/ }).waitFor();
});

test('people are found by section and by name', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Together').click();
  await page.getByRole('tab', { name: 'Discover' }).click();
  await page
    .getByText(/% taste match/)
    .first()
    .waitFor();
  await checkAccessibility(page);
  await page.getByLabel('Search people').fill('@ava_');
  await page.getByText('Similar Taste', { exact: true }).waitFor({ state: 'detached' });
  await page.getByText('@ava_lin').waitFor();
  expect(await page.getByText('@avaxlin').count()).toBe(0);

  await button(page, 'Following').waitFor();

  // A follow still shows when the view is opened again.
  await page.getByLabel('Search people').fill('');
  await button(page, 'Follow').first().click();
  await button(page, 'Following').first().waitFor();
  await page.getByRole('tab', { name: 'Feed' }).click();
  await page.getByRole('article').first().waitFor();
  await page.getByRole('tab', { name: 'Discover' }).click();
  await button(page, 'Following').first().waitFor();
});
