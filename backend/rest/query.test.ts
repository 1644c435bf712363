import type { Condition } from './filters.ts';
import { parseQuery } from './query.ts';

const parse = (query: string) => parseQuery(new URLSearchParams(query));

/** A condition in compact form: column, operator and values in angle brackets. */
function show(condition: Condition): string {
  const not = condition.negated ? 'not ' : '';
  if ('parts' in condition) {
    return `${not}(${condition.parts.map(show).join(` ${condition.joined} `)})`;
  }
  const { test, column } = condition;
  if (test.is === 'state') return `${not}${column} is ${test.state}`;
  if (test.is === 'list') return `${not}${column} in ${test.values.map((value) => `<${value}>`)}`;
  return `${not}${column} ${test.operator} <${test.value}>`;
}

test.each([
  ['the empty text', 'body=neq.', 'body neq <>'],
  ['a value that looks like syntax', 'title=eq.not."a",(b).c', 'title eq <not."a",(b).c>'],
  [
    'quotes, commas and backslashes in a list',
    String.raw`t=in.("a,\"b\" \\",c d,)`,
    String.raw`t in <a,"b" \>,<c d>,<>`,
  ],
  ['a quote in a plain value of a list', 't=in.("Yes" man,b)', 't in <"Yes" man>,<b>'],
  ['an empty list', 'id=not.in.()', 'not id in '],
  ['a backslash before a digit', String.raw`t=imatch.AC\\1`, String.raw`t imatch <AC\\1>`],
  [
    'nested groups',
    'or=(a.is.null,and(b.eq.x,c.not.is.null),not.or(d.lte.1,e.gt.2))',
    '(a is null or (b eq <x> and not c is null) or not (d lte <1> or e gt <2>))',
  ],
  [
    'dots, braces and times in a group',
    'or=(g.cs.{28,12},t.gt.2025-05-01T10:00:00.5Z,n.ilike."%a,b)%")',
    '(g cs <{28,12}> or t gt <2025-05-01T10:00:00.5Z> or n ilike <%a,b)%>)',
  ],
  ['a negated group', 'not.and=(a.eq.1,b.in.(2,3))', 'not (a eq <1> and b in <2>,<3>)'],
])('condition: %s', (_case, query, expected) => {
  expect(parse(query).where.map(show).join()).toBe(expected);
});

test('conditions and orders go to the embed that they name', () => {
  const parsed = parse(
    'select=id,author:profiles!some_key(name),movies!inner(title,studios(*))&a=eq.1&a=lt.5' +
      '&author.name=eq.x&movies.or=(votes.gt.1,votes.is.null)&movies.studios.id=eq.7' +
      '&movies.order=votes.desc&order=a.desc.nullslast,"b"&offset=20&limit=10',
  );
  const embeds = parsed.select.flatMap((item) => (item.is === 'embed' ? [item.embed] : []));
  const [author, movies] = embeds;
  expect(author).toMatchObject({
    table: 'profiles',
    name: 'author',
    key: 'some_key',
    inner: false,
  });
  expect(movies).toMatchObject({ table: 'movies', name: 'movies', inner: true });
  expect([parsed, author, movies].map((level) => level?.where.map(show))).toEqual([
    ['a eq <1>', 'a lt <5>'],
    ['name eq <x>'],
    ['(votes gt <1> or votes is null)'],
  ]);
  expect(movies?.select[1]).toMatchObject({ embed: { where: [{ column: 'id' }] } });
  expect(movies?.order).toEqual([{ column: 'votes', descending: true }]);
  expect(parsed).toMatchObject({
    order: [
      { column: 'a', descending: true, nulls: 'last' },
      { column: 'b', descending: false },
    ],
    offset: 20,
    limit: 10,
  });
});

test.each([
  ['select=title::text', 'Casts'],
  ['select=data->name', 'JSON paths'],
  ['select=votes.sum()', 'Aggregates'],
  ['select=id,movies(title', 'failed to parse select'],
  ['title=fts.word', 'operator fts'],
  [String.raw`or=(title.imatch."(a*)\\\\\\1",id.eq.1)`, 'back reference'],
  ['title=word', 'failed to parse filter on title'],
  ['or=(a.eq.1,b)', 'failed to parse logic tree'],
  ['order=a.descending', 'failed to parse order'],
  ['limit=-1', 'limit'],
  ['movies.title=eq.x', "'movies' is not an embedded resource"],
  ['select=movies(title)&movies.limit=1', 'movies.limit'],
])('rejected with a clear message: %s', (query, message) => {
  expect(() => parse(query)).toThrow(message);
});

test('white space counts only inside quotes, and a lot of it takes no time', () => {
  expect(parse('select=id ,\n "first name"').select).toMatchObject([
    { column: 'id' },
    { column: 'first name' },
  ]);
  const start = Date.now();
  expect(() => parse(`select=${' '.repeat(2_000)}${'"'.repeat(2_001)}`)).toThrow('failed to parse');
  expect(Date.now() - start).toBeLessThan(1_000);
});
