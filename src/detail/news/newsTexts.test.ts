import { blogPlainSummary, blogTeaser } from './newsTexts';

const words = (length: number) => 'word '.repeat(length).slice(0, length);

test.each([
  ['links keep their text', 'See [the *trailer*](https://a.example/x) now', 'See the trailer now'],
  ['images and code go', '![A cover](a.png) One\n```js\nrun()\n```\ntwo', 'One two'],
  ['marks become blanks', '# Big\n\n> - ~~old~~ well-made `x`', 'Big old well made x'],
  ['exactly as long as allowed', `${words(179)}!`, `${words(179)}!`],
  ['no blank to cut at', 'x'.repeat(200), `${'x'.repeat(180)}…`],
  ['cut inside a word', `${words(178)}abcdef`, `${words(174)}…`],
  ['cut on a blank', `${words(179)} more`, `${words(179)}…`],
  ['nothing', null, ''],
])('summary: %s', (_case, markdown, summary) => {
  expect(blogPlainSummary(markdown)).toBe(summary);
});

test('a blank excerpt gives way to the body', () => {
  expect(blogTeaser({ excerpt: ' \n', body_md: '**Out** today' })).toBe('Out today');
  expect(blogTeaser({ excerpt: ' Short ', body_md: 'Long' })).toBe('Short');
});
