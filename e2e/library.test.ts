import type { Page } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

/** The card of a series, from its poster to the controls beside it. */
function card(page: Page, title: string) {
  const tick = button(page, 'Mark as watched');
  return page
    .locator('div', { has: page.getByText(title, { exact: true }) })
    .filter({ has: tick })
    .last();
}

test('a tick in the list asks for feedback, moves on to the next episode and is kept', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();

  const plumDays = card(page, 'Salted Plum Days');
  await plumDays.getByText('S01 | E07').waitFor();
  await checkAccessibility(page);
  await button(plumDays, 'Mark as watched').click();
  await page.getByText('✓ Up Next updated').waitFor();
  const prompt = page.getByRole('dialog');
  await prompt.getByText('S01E07 · The Map Is Wrong').waitFor();
  await checkAccessibility(page);
  await button(prompt, 'Skip').click();
  await plumDays.getByText('S01 | E08').waitFor();

  // A timed viewing counts up on the card.
  await button(plumDays, 'Start watching S01E08').click();
  await plumDays.getByText(/^0:(0[2-9]|[1-5]\d)$/).waitFor();

  await page.reload();
  await tab(page, 'TV').click();
  await plumDays.getByText('S01 | E08').waitFor();
  await button(plumDays, 'Pause S01E08').click();
  await button(plumDays, 'Resume S01E08').waitFor();
});

test('a mouse drags the segment bar without pressing the segment it started on', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();

  const completed = page.getByRole('tab', { name: 'Completed' });
  await completed.hover();
  const before = (await completed.boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(before.x + before.width / 2 - 100, before.y + 10, { steps: 5 });
  await page.mouse.up();
  expect((await completed.boundingBox())!.x).toBeLessThan(before.x - 80);
  expect(await completed.getAttribute('aria-selected')).toBe('false');

  await completed.click();
  await page.getByRole('tab', { name: 'Completed', selected: true }).waitFor();
});

test('a double tap on an option of a sheet does not open the card below', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'TV').click();
  await card(page, 'Salted Plum Days').waitFor();
  const arrange = button(page, /^Arrange by/);
  await arrange.click();
  const option = page.getByRole('dialog').getByText('My Progress');
  await option.hover();

  // Holds the fade, so the second tap meets it on a slow machine too.
  const hold = await page.addStyleTag({ content: 'div { animation-play-state: paused }' });
  await option.dblclick({ delay: 50 });
  await hold.evaluate((style) => style.parentNode?.removeChild(style));

  await checkAccessibility(page);
  expect(await arrange.textContent()).toContain('My Progress');
});
