import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { ensureI18nSync } from '@/i18n/i18n';
import { createList, getLists } from '@/lists/service/listService';
import { showDialog } from '@/platform/dialog';
import { Button } from '@/ui/controls/Button';
import { ThemeProvider } from '@/ui/theme/ThemeProvider';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests, lostConnection } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { AddToListProvider, useAddToList } from './AddToListProvider';

jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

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
  expectWarning('[addToList] load failed');
  const restore = interceptRequests('GET', '/lists?', badRequest);
  await press('Film 2');
  await screen.findByText(UNKNOWN, {}, { timeout: 15_000 });
  expect(screen.getByText('Secret')).toBeTruthy();

  await act(signInApp);
  await press('Film 1');
  await screen.findAllByText(UNKNOWN, {}, { timeout: 15_000 });
  expect(screen.getAllByText(UNKNOWN)).toHaveLength(1);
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

test('an add that fails after the sheet has closed is still reported', async () => {
  expectWarning('[action] failed');
  let respond!: (response: Response) => void;
  const response = new Promise<Response>((resolve) => (respond = resolve));
  const restore = interceptRequests('POST', '/list_items', () => response);
  await press('Secret');
  await fireEvent.press(screen.getAllByLabelText('Close').at(-1)!);
  respond(await badRequest());
  await waitFor(() => expect(showDialog).toHaveBeenCalledTimes(1), { timeout: 15_000 });
  restore();
});

test('a new list is not created twice when the connection drops after its insert', async () => {
  expectWarning('[action] failed');
  await press('Create new list');
  await fireEvent.changeText(screen.getByPlaceholderText('List title'), 'Noir');
  const send = globalThis.fetch;
  const offline = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    if (!String(address).includes('/lists?')) return send(address, options);
    if (options?.method !== 'POST') return badRequest();
    await send(address, options);
    return lostConnection();
  });
  await press('Create & add');
  await waitFor(() => expect(offline.mock.calls.length).toBeGreaterThan(1), { timeout: 15_000 });
  await screen.findByRole('button', { name: 'Create & add', busy: false }, { timeout: 15_000 });
  offline.mockRestore();

  await press('Create & add');
  await screen.findByText('Public · 1 title', {}, { timeout: 15_000 });
  expect((await getLists()).data?.filter(({ title }) => title === 'Noir')).toHaveLength(1);
});
