import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { ensureI18nSync } from '@/i18n/i18n';
import { createList } from '@/lists/service/listService';
import { Button } from '@/ui/Button';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';

import { AddToListProvider, useAddToList } from './AddToListProvider';

const UNKNOWN = 'Something went wrong. Please try again.';
const METRICS = {
  frame: { x: 0, y: 0, width: 412, height: 915 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};

function Openers() {
  const { openAddToList } = useAddToList();
  return [1, 2].map((tmdbId) => (
    <Button
      key={tmdbId}
      label={`Film ${tmdbId}`}
      onPress={() => openAddToList({ tmdbId, mediaType: 'movie' })}
    />
  ));
}

const press = async (text: string) =>
  fireEvent.press(
    await screen.findByText(text, { includeHiddenElements: true }, { timeout: 15_000 }),
  );

beforeEach(async () => {
  await ensureI18nSync().changeLanguage('en');
  await signInApp();
  await createList({ title: 'Secret', isPublic: false });
  await render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <ThemeProvider>
        <AddToListProvider>
          <Openers />
        </AddToListProvider>
      </ThemeProvider>
    </SafeAreaProvider>,
  );
  await press('Film 1');
  await screen.findByText('Secret', {}, { timeout: 15_000 });
});

test("a failed read keeps the member's own lists, but never the previous member's", async () => {
  const restore = interceptRequests('GET', '/lists?', badRequest);
  await press('Film 2');
  await screen.findByText(UNKNOWN, {}, { timeout: 15_000 });
  expect(screen.getByText('Secret')).toBeTruthy();

  await act(signInApp);
  await press('Film 1');
  await screen.findAllByText(UNKNOWN, {}, { timeout: 15_000 });
  restore();
  expect(screen.queryByText('Secret')).toBeNull();
});

test('a late response does not mark the list for the next title', async () => {
  let respond!: (response: Response) => void;
  const response = new Promise<Response>((resolve) => (respond = resolve));
  const restore = interceptRequests('POST', '/list_items', () => response);
  await press('Secret');
  await press('Film 2');
  await act(async () => {});
  await screen.findByText('Secret', {}, { timeout: 15_000 });
  respond(new Response('{"id":"item"}', { status: 201 }));
  const row = await screen.findByRole(
    'button',
    { name: /Secret/, busy: false },
    { timeout: 15_000 },
  );
  restore();
  expect(row).not.toBeSelected();
  expect(screen.getByText('Private · 0 titles')).toBeTruthy();
  expect(screen.queryByText(/Added to/)).toBeNull();
});
