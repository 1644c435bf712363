import type { Page } from 'playwright-core';

import { button, closeApp, openApp, signIn, tab } from './app';

afterAll(closeApp);

const segment = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });

type Stop = {
  open: (page: Page) => Promise<void>;
  /** Texts and labels that only the first member has. */
  first: string[];
  /** What a member without any data finds there, once it has loaded. */
  second: string;
};

const STOPS: Stop[] = [
  {
    open: (page) => tab(page, 'Home').click(),
    first: ['Profile, Mina', ' unread', 'Mark Tidewater Line', 'Weekly Goal, '],
    second: 'Your library is empty',
  },
  {
    open: (page) => tab(page, 'TV').click(),
    first: ['Salted Plum Days'],
    second: 'Nothing in progress.',
  },
  {
    open: (page) => tab(page, 'Movies').click(),
    first: ['Custard Season'],
    second: 'Your watchlist is empty',
  },
  {
    open: (page) => tab(page, 'Search').click(),
    first: ['Recently Searched'],
    second: 'Popular Official Lists',
  },
  {
    async open(page) {
      await tab(page, 'Together').click();
      await segment(page, 'Feed').click();
    },
    first: ['Unfollow Kian Moradi'],
    second: 'Follow Kian Moradi',
  },
  {
    open: (page) => segment(page, 'Together').click(),
    first: ['Two Seats', 'Harbour Watchers'],
    second: 'No groups yet',
  },
  {
    open: (page) => tab(page, 'Profile').click(),
    first: ['Slow mysteries', 'Level 4, Front Row'],
    second: 'Level 1, Newcomer',
  },
];

/** The text stands in the document, as content or in a label. */
const shows = (page: Page, text: string) =>
  page
    .getByText(text)
    .or(page.locator(`[aria-label*="${text}"]`))
    .first()
    .waitFor({ state: 'attached' });

/** Collects those of the texts that enter the document from now on, however briefly. */
const watchFor = (page: Page, texts: string[]) =>
  page.evaluateHandle((wanted) => {
    const found: Record<string, true> = {};
    new MutationObserver(() => {
      const html = document.body.innerHTML + document.body.textContent;
      for (const text of wanted) if (html.includes(text)) found[text] = true;
    }).observe(document.body, {
      subtree: true,
      childList: true,
      characterData: true,
      attributeFilter: ['aria-label'],
    });
    return found;
  }, texts);

test('after a change of account no tab shows anything of the first member, even briefly', async () => {
  const page = await openApp();
  await signIn(page, 'demo');
  await tab(page, 'Search').click();
  await page.getByPlaceholder(/^Search movies/).fill('dorian vale');
  await page.getByRole('link', { name: /Dorian Vale/ }).click();
  await button(page, 'Back').click();
  await button(page, 'Clear search').click();
  for (const { open, first } of STOPS) {
    await open(page);
    for (const text of first) await shows(page, text);
  }

  await button(page, 'Sign Out').click();
  await page.getByLabel('Email Address').waitFor();
  const leaked = await watchFor(
    page,
    STOPS.flatMap(({ first }) => first),
  );
  await signIn(page, 'empty');
  for (const { open, second } of STOPS) {
    await open(page);
    await shows(page, second);
  }
  expect(await leaked.jsonValue()).toEqual({});
});
