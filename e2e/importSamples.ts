import type { Locator, Page } from 'playwright-core';

import type { SampleName } from '@backend/demo/imports/sampleFiles';

/** Presses a button that opens the file picker, and picks one of the backend's sample files. */
export async function pickSample(page: Page, button: Locator, name: SampleName): Promise<void> {
  const buffer = await (
    await page.request.get(new URL(`/imports/${name}`, page.url()).href)
  ).body();
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()]);
  await chooser.setFiles({ name, mimeType: 'application/octet-stream', buffer });
}
