import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

test('a title is put on a new list, where its check never deletes its progress', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await page.getByRole('tab', { name: 'Paused' }).click();
  await page.getByText('Motel Meridian').click();
  await page.getByText("You've watched 5 of 20 episodes").waitFor();
  await page.getByText('Season 1').first().waitFor();

  await button(page, 'Lists').click();
  await button(page, /Next Winter/).click();
  await page.getByText('Added to "Next Winter"').waitFor();
  await checkAccessibility(page);
  await button(page, 'Create new list').click();
  await page.getByPlaceholder('List title').fill('Road Trips');
  await button(page, 'Create & add').click();
  await button(page, /Road Trips.*1 title/s).waitFor();
  await button(page, 'Create new list').click();
  await page.getByPlaceholder('List title').press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'hidden' });

  await tab(page, 'Profile').click();
  await button(page, /^Lists/).click();
  await button(page, /Road Trips/).waitFor();
  await checkAccessibility(page);
  await button(page, /Road Trips/).click();
  await button(page, 'Remove from Plan to Watch').click();
  await page.getByText('Motel Meridian is already in your library').waitFor();
  await checkAccessibility(page);

  await button(page, 'Remove from Plan to Watch').click({ delay: 1000 });
  await button(page, 'Remove').click();
  await page.getByText('This list is empty.').waitFor();
  await button(page, 'My Lists').click();
  await button(page, /Road Trips.*This list is empty/s).click();
  await button(page, 'More options').click();
  await button(page, 'Delete').click();
  await button(page.getByRole('alertdialog', { name: 'Delete List' }), 'Delete').click();
  await button(page, /Rainy Evenings/).waitFor();
  await button(page, /Road Trips/).waitFor({ state: 'hidden' });
});

test('lifting the finger after a long press chooses nothing from the menu below it', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Profile').click();
  await button(page, /^Lists/).click();
  await button(page, /Rainy Evenings/).click();
  await button(page, 'List view').click();
  const title = await page.getByRole('link', { name: /Old Town Radio/ }).boundingBox();

  const devTools = await page.context().newCDPSession(page);
  // "Remove" appears there.
  const finger = { x: 200, y: title!.y + 15 };
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [finger] });
  const menu = page.getByRole('alertdialog', { name: 'Old Town Radio' });
  await menu.waitFor();
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await button(menu, 'Cancel').click();
  await page.getByRole('link', { name: /Old Town Radio/ }).waitFor();
});

test('an official list is found through its hub, and one of its titles planned', async () => {
  const page = await openApp();
  await signIn(page, 'empty');
  await tab(page, 'Profile').click();
  await button(page, /^Lists/).click();
  await button(page, /^Official Lists/).click();
  await button(page, /^Collections.*lists/s).waitFor();
  await checkAccessibility(page);
  await button(page, /^Collections.*lists/s).click();
  await page.getByRole('radio', { name: 'Anime' }).click();
  await page.getByText('Popular K-Drama').waitFor({ state: 'hidden' });
  await checkAccessibility(page);

  await page.getByText('Best Anime Series').click();
  await button(page, 'Load more (1)').click();
  await button(page, 'Add to Plan to Watch').last().click();
  await page.getByText(/added to Plan to Watch/).waitFor();
  await button(page, 'Remove from Plan to Watch').click();
  await page.getByText(/removed from Plan to Watch/).waitFor();
});
