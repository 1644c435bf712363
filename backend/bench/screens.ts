import type { Locator, Page } from 'playwright-core';

import { submitSignIn, tab } from './harness.ts';

type Max = { requests?: number; chain?: number; kilobytes?: number };

export type Screen = {
  name: string;
  /** Measured with the demo's admin in place of the demo member. */
  forAdmins?: boolean;
  /** Measured with the demo's new member alone, starting from the welcome screen. */
  isFirstRun?: boolean;
  /** Measured with this demo account alone. */
  member?: string;
  /** Steps from Home to where the measurement starts; their requests are not counted. */
  from?: (page: Page) => Promise<unknown>;
  /** The step that is measured. */
  open: (page: Page) => Promise<unknown>;
  /** Visible once the screen has its content. */
  shows: (page: Page) => Locator;
  /** The app holds the content back by a timer, which can outlast a round of requests. */
  showsAfterDelay?: boolean;
  /** A last step once the page is quiet; its requests and bytes count, but not towards the chain. */
  finish?: (page: Page) => Promise<unknown>;
  /** Targets for both members. Without one of its own, the chain may be 3 requests long. */
  max?: Max;
  /** Stricter ones for the demo member. */
  demoMax?: Max;
  /** Background requests that another line measures. */
  ignores?: RegExp;
};

const text = (wanted: string | RegExp) => (page: Page) => page.getByText(wanted);
const openTab = (name: string) => (page: Page) => tab(page, name).click();

const openMyLists = (page: Page) =>
  page
    .getByRole('button', { name: /^(My )?Lists/ })
    .first()
    .click();

const profileRow = (name: RegExp) => ({
  from: openTab('Profile'),
  open: (page: Page) => page.getByRole('button', { name }).click(),
});

const adminRow = (name: RegExp) => ({
  ...profileRow(name),
  forAdmins: true,
  async from(page: Page) {
    await tab(page, 'Profile').click();
    await page.getByRole('button', { name }).waitFor();
  },
});

/** Narrows the library to one series, which a long list would not render otherwise. */
const findSeries = (title: string) => async (page: Page) => {
  await tab(page, 'TV').click();
  await page.getByRole('tab', { name: 'All' }).click();
  await page.getByRole('button', { name: 'Search shows' }).click();
  await page
    .getByPlaceholder(/Search/)
    .last()
    .fill(title);
  await page.getByText(title, { exact: true }).waitFor();
};

const openSeries = (title: string) => async (page: Page) => {
  await findSeries(title)(page);
  await page.getByText(title, { exact: true }).click();
  await page.getByText('Season 1').waitFor();
};

const visitLibrary = async (page: Page) => {
  // By then Home has asked the catalogue about the series in progress.
  await page.getByText('Continue Tracking').first().waitFor();
  await tab(page, 'TV').click();
  await page.getByRole('button', { name: 'Mark as watched' }).first().waitFor();
};

/** Leaves Home after it has brought the library up to date, which its first visits of the day do. */
const settleHome = async (page: Page) => {
  await page.getByText('Continue Tracking').first().waitFor();
  for (const name of ['TV', 'Home', 'TV']) {
    await page.waitForTimeout(5_000);
    await tab(page, name).click();
  }
};

const firstEpisode = (page: Page) => page.getByText('1.', { exact: true });

/** After this device's own writes the library knows their rows, and reads none. */
const NO_RELOAD = { requests: 3, kilobytes: 5 };

/** On a slow machine a minute would pass, after which the library asks for the changes of other devices. */
const stopClock = (page: Page) => page.clock.setFixedTime(Date.now());

const HOME_TICK = { name: /^Mark .* watched$/ };

const largestOwnGroup = (page: Page) => page.getByText(/^(Full House|Harbour Watchers)$/).first();

const openGroup = (name: RegExp) => async (page: Page) => {
  await tab(page, 'Together').click();
  await page.getByRole('tab', { name: 'Together' }).click();
  await page.getByText(name).first().click();
  await page.getByText('Currently Watching').first().waitFor();
};

const POLL_QUESTION = /^What (comes next|do we watch next Friday)\?$/;

const skipStep = (page: Page) => page.getByRole('button', { name: 'Skip for now' }).click();

export const SCREENS: Screen[] = [
  {
    name: 'Sign-in',
    member: 'empty',
    async from(page) {
      await page.evaluate('localStorage.clear()');
      await page.reload();
    },
    open: (page) => submitSignIn(page, 'empty'),
    shows: (page) => tab(page, 'TV'),
  },
  {
    name: 'First run: welcome',
    isFirstRun: true,
    open: (page) => page.reload(),
    shows: text('Import my library'),
    max: { requests: 8, kilobytes: 50 },
  },
  {
    name: 'First run: favourites',
    isFirstRun: true,
    async from(page) {
      await page.getByRole('button', { name: 'Start fresh' }).click();
      await skipStep(page);
      await page.getByRole('checkbox', { name: 'Netflix' }).waitFor();
    },
    open: skipStep,
    shows: (page) => page.getByRole('checkbox'),
    max: { requests: 3, kilobytes: 50 },
  },
  {
    name: 'Social: feed',
    open: openTab('Together'),
    shows: (page) => page.getByRole('article').first(),
  },
  {
    name: 'Social: discover people',
    from: openTab('Together'),
    open: (page) => page.getByRole('tab', { name: 'Discover' }).click(),
    shows: text('Similar Taste'),
  },
  {
    name: 'Social: public profile',
    async from(page) {
      await tab(page, 'Together').click();
      await page.getByRole('article').first().waitFor();
    },
    open: (page) => page.getByRole('article').first().getByRole('link').first().click(),
    shows: text('Taste Compatibility'),
  },
  {
    name: 'Home',
    // A start of the app.
    open: (page) => page.reload(),
    shows: text('Continue Tracking'),
    demoMax: { requests: 70, kilobytes: 300 },
  },
  {
    name: 'Home again at once',
    from: settleHome,
    open: openTab('Home'),
    shows: text('Continue Tracking'),
    max: { requests: 7, kilobytes: 5 },
  },
  {
    name: 'Home after half a minute',
    async from(page) {
      await settleHome(page);
      await page.evaluate('{ const now = Date.now; Date.now = () => now() + 31_000; }');
    },
    open: openTab('Home'),
    shows: text('Continue Tracking'),
    max: { kilobytes: 100 },
    demoMax: { requests: 20, kilobytes: 40 },
  },
  {
    // All of it: the write, the log, the prompt, the return, badges, XP and the goal.
    name: 'A tick on Home',
    from: (page) => page.getByRole('button', HOME_TICK).first().waitFor(),
    open: (page) => page.getByRole('button', HOME_TICK).first().click(),
    shows: (page) => page.getByRole('button', { name: 'Skip' }),
    // The prompt opens 450 ms after an idle moment, while the badge and goal requests are under way.
    showsAfterDelay: true,
    finish: (page) => page.getByRole('button', { name: 'Skip' }).click(),
    max: { requests: 65, kilobytes: 50 },
    demoMax: { requests: 25, kilobytes: 30 },
  },
  {
    name: 'Trailer hub',
    from: (page) => page.getByText('Your Watch Journey').waitFor(),
    open: (page) => page.getByRole('button', { name: /^Trailers,/ }).click(),
    shows: text('Latest'),
  },
  {
    name: 'Weekly goal',
    from: openTab('Profile'),
    open: (page) => page.getByRole('button', { name: /^(Weekly )?Goal$/ }).click(),
    shows: text(/^\d+ \/ \d+ Episodes$/),
    max: { requests: 6, kilobytes: 80 },
  },
  {
    name: 'Library',
    open: openTab('TV'),
    shows: text(/S\d+ \| E\d+/),
    demoMax: { requests: 20, kilobytes: 10 },
  },
  {
    name: 'A tick in the library',
    from: visitLibrary,
    open: (page) => page.getByRole('button', { name: 'Mark as watched' }).first().click(),
    shows: (page) => page.getByRole('button', { name: 'Skip' }),
    showsAfterDelay: true,
    finish: (page) => page.getByRole('button', { name: 'Skip' }).click(),
    demoMax: { requests: 17, kilobytes: 12 },
  },
  {
    name: 'Notification centre',
    open: (page) => page.getByRole('button', { name: /^Notifications/ }).click(),
    shows: (page) => page.getByRole('img', { name: 'Unread' }).first(),
    max: { requests: 4, kilobytes: 20 },
  },
  { name: 'TV Time import', ...profileRow(/^Import from TV Time/), shows: text('Smart Match') },
  { name: 'XP history', ...profileRow(/^XP History/), shows: text('Episode Watched') },
  { name: 'Badges', ...profileRow(/^Badges/), shows: text(/18 Badges Earned/) },
  { name: 'Recap', ...profileRow(/^Recap/), shows: text('Most watched') },
  {
    name: 'Profile',
    open: openTab('Profile'),
    shows: text('Your watching DNA'),
    demoMax: { requests: 40 },
  },
  {
    name: 'Activity',
    from: openTab('Profile'),
    open: (page) => page.getByRole('button', { name: /History · Episodes/ }).click(),
    shows: text(/^(Watched Episode|Added to Watchlist|Added to List|Finished Series)$/),
  },
  {
    name: 'Watch stats',
    from: openTab('Profile'),
    open: (page) => page.getByRole('button', { name: /Advanced View/ }).click(),
    shows: text('Week Before'),
  },
  {
    name: 'My votes',
    from: openTab('Profile'),
    open: (page) => page.getByRole('button', { name: /Votes/ }).last().click(),
    shows: text(/ \/ 10$|^No votes yet/),
  },
  { name: 'Explore', open: openTab('Search'), shows: text('Awards & Rankings') },
  {
    name: 'Search',
    from: openTab('Search'),
    open: (page) => page.getByPlaceholder(/^Search movies/).fill('lan'),
    shows: text('Lantern Street Clinic'),
  },
  {
    name: 'Ratings browse',
    async from(page) {
      await tab(page, 'Search').click();
      await page.getByRole('button', { name: 'Advanced search' }).click();
      await page.getByRole('button', { name: /IMDb Rating/ }).click();
      await page.getByRole('radio', { name: '6.0+' }).click();
    },
    open: (page) => page.getByRole('button', { name: 'Show results' }).click(),
    shows: (page) => page.getByText(/ · IMDb \d/).first(),
    max: { chain: 2 },
  },
  {
    name: 'Movies',
    open: openTab('Movies'),
    shows: (page) => page.getByRole('button', { name: 'More options' }),
    max: { requests: 8, kilobytes: 50 },
  },
  {
    name: 'Movies in theaters',
    async from(page) {
      await tab(page, 'Movies').click();
      await page.getByText('Your Watchlist').waitFor();
    },
    open: (page) => page.getByRole('tab', { name: 'Theaters' }).click(),
    shows: text('Weekly'),
  },
  {
    name: 'Series page',
    from: findSeries('Tidewater Line'),
    open: (page) => page.getByText('Tidewater Line', { exact: true }).click(),
    shows: text('Season 1'),
  },
  {
    name: 'My Taste',
    async from(page) {
      await tab(page, 'Profile').click();
      await page.getByText('My Taste', { exact: true }).waitFor();
    },
    open: (page) => page.getByText('My Taste', { exact: true }).click(),
    shows: text(/^(How well we know you|What do you gravitate to\?)$/),
    max: { requests: 7, kilobytes: 20 },
  },
  {
    name: 'What to watch',
    async from(page) {
      await page.getByText(/wants to know you more/).click();
      await page.getByText(/Skip for now|What do you want tonight/).waitFor();
      if (await page.getByText('Skip for now').isVisible())
        await page.getByText('Skip for now').click();
      await page.getByText('Grip me', { exact: true }).waitFor();
    },
    open: (page) => page.getByText('Grip me', { exact: true }).click(),
    shows: text('Change mood'),
    max: { requests: 3, kilobytes: 20 },
  },
  {
    name: 'Admin: video import',
    ...adminRow(/^Trailer Hub/),
    shows: text('Recent Imports'),
    max: { requests: 5, kilobytes: 30 },
  },
  {
    name: 'Admin: overview',
    ...adminRow(/^Platform Overview/),
    shows: text(/% of members$/),
    max: { requests: 4, kilobytes: 10 },
  },
  {
    name: 'Admin: match problems',
    ...adminRow(/^Match problems/),
    shows: text(/^Seasonal unmatched/),
    max: { requests: 5, kilobytes: 10 },
  },
  {
    name: 'Admin: air dates',
    ...adminRow(/^Episode air dates/),
    shows: text('Current overrides'),
    max: { requests: 4, kilobytes: 10 },
  },
  {
    name: 'Diagnostics',
    member: 'friend',
    async from(page) {
      await tab(page, 'Profile').click();
      await page.getByRole('button', { name: /^Performance Diagnostics/ }).waitFor();
    },
    open: (page) => page.getByRole('button', { name: /^Performance Diagnostics/ }).click(),
    shows: text('Start Performance Test'),
  },
  {
    name: 'Episode page',
    async from(page) {
      await openSeries('Tidewater Line')(page);
      await page.getByText('Season 1', { exact: true }).first().click();
      await firstEpisode(page).waitFor();
    },
    open: (page) => firstEpisode(page).click(),
    shows: (page) => page.getByRole('button', { name: /^Reply/ }).first(),
    max: { requests: 14, kilobytes: 50 },
  },
  {
    name: 'Episode ratings',
    from: openSeries('Tidewater Line'),
    open: (page) => page.getByRole('button', { name: /IMDb/ }).click(),
    shows: (page) => page.getByRole('button', { name: /^Season 1 episode 1,/ }),
    max: { requests: 6, kilobytes: 50 },
  },
  {
    name: 'Reviews',
    from: openSeries('Tidewater Line'),
    open: (page) => page.getByRole('tab', { name: 'Reviews' }).click(),
    shows: text(/^Review number 20$/),
    max: { requests: 5, kilobytes: 100 },
  },
  {
    name: 'Lists',
    from: openTab('Profile'),
    open: openMyLists,
    shows: text('Rainy Evenings'),
    max: { requests: 8, chain: 2, kilobytes: 20 },
  },
  {
    name: 'List detail',
    async from(page) {
      await tab(page, 'Profile').click();
      await openMyLists(page);
      await page.getByText('Rainy Evenings').waitFor();
    },
    open: (page) => page.getByText('Rainy Evenings').click(),
    shows: text(/^Sort by/),
    max: { requests: 15 },
  },
  {
    name: 'Group page',
    async from(page) {
      await tab(page, 'Together').click();
      await page.getByRole('tab', { name: 'Together' }).click();
      await largestOwnGroup(page).waitFor();
    },
    open: (page) => largestOwnGroup(page).click(),
    shows: text('Currently Watching'),
    max: { requests: 25 },
  },
  {
    name: 'Group poll',
    from: openGroup(/^(Full House|Friday Film Table)$/),
    open: (page) => page.getByText(POLL_QUESTION).click(),
    shows: text(/Votes cast$/),
    max: { requests: 8, kilobytes: 50 },
  },
  {
    name: 'Create poll',
    async from(page) {
      const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
      await openGroup(/^(Full House|Harbour Watchers)$/)(page);
      // A group has one poll at a time.
      if (await page.getByText(POLL_QUESTION).isVisible()) {
        await page.getByText(POLL_QUESTION).click();
        await button('More').click();
        await button('End Poll').click();
        await page.getByRole('alertdialog').getByText('End Poll').click();
        await page.getByText('Ended', { exact: true }).last().waitFor();
        await button('Back').click();
      }
      await button('Group menu').click();
      await page.getByRole('dialog').getByText('Create Poll').waitFor();
    },
    open: (page) => page.getByRole('dialog').getByText('Create Poll').click(),
    shows: text('Poll Settings'),
    max: { requests: 7, kilobytes: 60 },
  },
  {
    name: 'Library after a series page',
    async from(page) {
      await stopClock(page);
      await findSeries('Tidewater Line')(page);
      await page.getByText('Tidewater Line', { exact: true }).click();
      await page.getByText('Season 1').first().waitFor();
    },
    open: (page) => page.getByRole('button', { name: 'Back' }).click(),
    shows: (page) => page.getByPlaceholder(/Search/),
    max: NO_RELOAD,
  },
  {
    name: 'Library after a tick',
    async from(page) {
      await stopClock(page);
      await tab(page, 'TV').click();
      await page.getByRole('button', { name: 'Mark as watched' }).first().click();
      await page.getByRole('button', { name: 'Skip' }).waitFor();
    },
    // The feedback prompt is a route: closing it focuses the library again.
    open: (page) => page.getByRole('button', { name: 'Skip' }).click(),
    shows: text(/S\d+ \| E\d+/),
    max: NO_RELOAD,
    // It also starts a badge evaluation, which the line "A tick on Home" includes.
    ignores: /badge/,
  },
];
