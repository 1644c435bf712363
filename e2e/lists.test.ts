import { checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

test('a title is put on a new list, where its check never deletes its progress', async () => {
  const page = await openApp();
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await page.getByRole('tab', { name: 'Paused' }).click();
  await page.getByText('Motel Meridian').click();
  await page.getByText("You've watched 5 of 20 episodes").waitFor();
  await page.getByText('Season 1').first().waitFor();

  await button('Lists').click();
  await button(/Next Winter/).click();
  await page.getByText('Added to "Next Winter"').waitFor();
  await checkAccessibility(page);
  await button('Create new list').click();
  await page.getByPlaceholder('List title').fill('Road Trips');
  await button('Create & add').click();
  await button(/Road Trips.*1 title/s).waitFor();
  await button('Create new list').click();
  await page.getByPlaceholder('List title').press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'hidden' });

  await tab(page, 'Profile').click();
  await button(/^Lists/).click();
  await button(/Road Trips/).waitFor();
  await checkAccessibility(page);
  await button(/Road Trips/).click();
  await button('Remove from Plan to Watch').click();
  await page.getByText('Motel Meridian is already in your library').waitFor();
  await checkAccessibility(page);

  await button('Remove from Plan to Watch').click({ delay: 1000 });
  await button('Remove').click();
  await page.getByText('This list is empty.').waitFor();
  await button('More options').click();
  await button('Delete').click();
  await page
    .getByRole('alertdialog', { name: 'Delete List' })
    .getByRole('button', { name: 'Delete' })
    .click();
  await button(/Rainy Evenings/).waitFor();
  await button(/Road Trips/).waitFor({ state: 'hidden' });
});

test('an official list is found through its hub, and one of its titles planned', async () => {
  const page = await openApp();
  await signIn(page, 'empty');
  await tab(page, 'Profile').click();
  await page.getByRole('button', { name: /^Lists/ }).click();
  await page.getByRole('button', { name: /^Official Lists/ }).click();
  await page.getByRole('button', { name: /^Collections.*lists/s }).waitFor();
  await checkAccessibility(page);
  await page.getByRole('button', { name: /^Collections.*lists/s }).click();
  await page.getByRole('radio', { name: 'Anime' }).click();
  await page.getByText('Popular K-Drama').waitFor({ state: 'hidden' });
  await checkAccessibility(page);

  await page.getByText('Best Anime Series').click();
  await page.getByRole('button', { name: 'Load more (1)' }).click();
  await page.getByRole('button', { name: 'Add to Plan to Watch' }).last().click();
  await page.getByText(/added to Plan to Watch/).waitFor();
  await page.getByRole('button', { name: 'Remove from Plan to Watch' }).click();
  await page.getByText(/removed from Plan to Watch/).waitFor();
});
