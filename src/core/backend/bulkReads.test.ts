import { queryInChunks, readAllPages } from './bulkReads';

const numbers = (count: number) => Array.from({ length: count }, (_, index) => index);

test.each([0, 3, 4, 9])('all %d rows arrive once, by chunks and by pages', async (count) => {
  const rows = numbers(count);
  const byIds = jest.fn(async (ids: number[]) => ({ data: ids, error: null }));
  expect(await queryInChunks([...rows, ...rows], byIds, 4)).toEqual(rows);
  expect(byIds).toHaveBeenCalledTimes(Math.ceil(count / 4));

  const byRange = async (from: number, to: number) => ({
    data: rows.slice(from, to + 1),
    error: null,
  });
  expect(await readAllPages(byRange, { pageSize: 4 })).toEqual(rows);
});

test('a failed part fails the whole read instead of shortening it', async () => {
  const error = new Error('refused');
  const respond = async (first?: number) =>
    first ? { data: null, error } : { data: [0], error: null };
  await expect(queryInChunks([0, 1], ([id]) => respond(id), 1)).rejects.toBe(error);
  await expect(readAllPages(respond, { pageSize: 1 })).rejects.toBe(error);
});
