import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';
import { pickSample } from './importSamples';

afterAll(closeApp);

async function openImporter(name: string) {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Profile').click();
  await button(page, name).click();
  return page;
}

test('an IMDb export becomes a list, after a foreign file was refused', async () => {
  const page = await openImporter('Import from IMDb');
  await pickSample(page, button(page, 'Choose CSV file'), 'not-an-export.json');
  await page.getByText("This doesn't look like an IMDb export").waitFor();
  await checkAccessibility(page);

  await pickSample(
    page,
    button(page, 'Choose CSV file'),
    '98fcfa09-96b4-44c8-ab65-737cacc3572c.csv',
  );
  await button(page, /^A list/).click();
  await page.getByRole('textbox', { name: 'Name your list' }).fill('From IMDb');
  await checkAccessibility(page);
  await button(page, 'Create list').click();
  await page.getByText('"From IMDb" now has 12 titles.').waitFor();
  await button(page, 'Open list').click();
  await page.getByText('Imported from IMDb').waitFor();
});

test('a Trakt import fails during an outage; the next is cancelled, and the last ends on its counts', async () => {
  const page = await openImporter('Import from Trakt');
  await page.route('**/rest/v1/**', (route) =>
    route.fulfill({ status: 400, json: { message: 'refused' } }),
  );
  await pickSample(page, button(page, 'Choose Trakt export (ZIP)'), 'trakt.zip');
  await page.getByText('The connection was lost.').waitFor();
  await page.unroute('**/rest/v1/**');

  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/rest/v1/reviews?on_conflict*', (route) => held.then(() => route.continue()));
  await pickSample(page, button(page, 'Choose Trakt export (ZIP)'), 'trakt.zip');
  await page.getByText('Saving your ratings…').waitFor();
  await page.goBack();
  await checkAccessibility(page);
  await button(page, 'Cancel').click();
  await page.getByText('Cancelling…').waitFor();
  release();
  await pickSample(page, button(page, 'Choose Trakt export (ZIP)'), 'trakt.zip');
  await page.getByText('Trakt imported').waitFor();
  await page.getByText('Episodes logged').waitFor();
});
