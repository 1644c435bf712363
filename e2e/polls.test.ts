import type { Route } from 'playwright-core';

import { button, checkAccessibility, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

async function openTwoSeats(name: string) {
  const page = await openApp();
  await signIn(page, name);
  await tab(page, 'Together').click();
  await page.getByRole('tab', { name: 'Together' }).click();
  await page.getByText('Two Seats').click();
  return {
    page,
    option: (name: RegExp, checked?: boolean) => page.getByRole('radio', { name, checked }),
  };
}

test('two members tie a poll, and its creator picks the winner', async () => {
  const { page, option } = await openTwoSeats('demo');
  await button(page, 'Group menu').click();
  await button(page, 'Create Poll').click();
  await button(page, 'Add Option').click();
  await button(page, /Midnight Ferry/).click();
  await button(page, 'Add Option').click();
  await page.getByPlaceholder('Search movies & TV').fill('Paper Sharks');
  await button(page, /Paper Sharks/).waitFor();
  await checkAccessibility(page);
  await button(page, /Paper Sharks/).click();
  await page.getByText('2 selected').waitFor();
  await checkAccessibility(page);
  await button(page, 'Start Poll').click();
  await page.getByText('What should we watch Friday?', { exact: true }).click();

  await page.route('**/together_cast_vote', (route) => route.abort(), { times: 1 });
  await option(/Paper Sharks/).click();
  await button(page, 'OK').click();
  await option(/Paper Sharks, 0 votes/, false).click();
  await option(/Paper Sharks, 1 vote, 100%/, true).waitFor();
  await option(/Midnight Ferry, 0 votes/).click();
  await option(/Midnight Ferry, 1 vote, 100%/, true).waitFor();
  await option(/Paper Sharks, 0 votes/, false).click();
  await option(/Paper Sharks, 1 vote, 100%/, true).waitFor();
  await checkAccessibility(page);

  const kian = await openTwoSeats('friend');
  await kian.page.getByText('What should we watch Friday?', { exact: true }).click();
  const voted = kian.page.waitForResponse('**/together_cast_vote');
  await kian.option(/Midnight Ferry/).click();
  await voted;

  await button(page, 'More').click();
  await button(page, 'End Poll').click();
  await page.getByText('Voting will close permanently.').waitFor();
  await button(page.getByRole('alertdialog'), 'End Poll').click();
  await page.getByText("It's a tie").waitFor();
  await button(page, 'Back').click();
  await checkAccessibility(page);
  await page.getByText("It's a tie").click();
  await button(page, 'Choose winner: Paper Sharks').click();
  await button(page, 'Choose').click();
  await page.getByText('Paper Sharks won with 1 vote.').waitFor();
  await page.getByText('Winner is in Up Next.').waitFor();
  expect(
    await page
      .getByText(/Ends in|left/i)
      .filter({ visible: true })
      .count(),
  ).toBe(0);
});

test('a poll and a vote that arrive after their screens were left show on the group page', async () => {
  const { page, option } = await openTwoSeats('demo');
  async function leaveDuring(rpc: string, act: () => Promise<void>) {
    const held = new Promise<Route>((hold) => page.route(`**/${rpc}`, hold));
    await act();
    const request = await held;
    const reloaded = page.waitForResponse(/group_polls\?/);
    await button(page, 'Back').click();
    await reloaded;
    await request.continue();
  }
  await button(page, 'Group menu').click();
  await button(page, 'Create Poll').click();
  for (const count of [1, 2]) {
    await button(page, 'Add Option').click();
    await button(page, /Group pick/)
      .last()
      .click();
    await page.getByText(`${count} selected`).waitFor();
  }
  await leaveDuring('together_create_poll', () => button(page, 'Start Poll').click());
  await button(page, /2 options · 0 votes/).click();
  await leaveDuring('together_cast_vote', () =>
    option(/0 votes/)
      .first()
      .click(),
  );
  await button(page, /2 options · 1 vote /).waitFor();
});
