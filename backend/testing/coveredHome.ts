import type { Page } from 'playwright-core';

/**
 * Home stays in the document behind other screens, and shows many of the titles that they show.
 * Makes `page.getByText` skip it there, as `getByRole` does.
 */
export function ignoreCoveredHome(page: Page): void {
  const getByText = page.getByText.bind(page);
  const elsewhere = page.locator(
    'xpath=//*[not(ancestor::*[@data-testid="home"]/ancestor::*[@aria-hidden="true"])]',
  );
  page.getByText = (text, options) => getByText(text, options).and(elsewhere);
}
