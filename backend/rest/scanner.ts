import { RestError, unsupported } from './errors.ts';

/** Syntax that a hosted project supports and this server rejects with a clear message. */
const UNSUPPORTED: [RegExp, string][] = [
  [/->/y, 'JSON paths (->) are'],
  [/::/y, 'Casts (::) are'],
  [/\.\.\./y, 'Spread embeds (...) are'],
  [/\.\w+\(\)/y, 'Aggregates are'],
];

/** Reads one query parameter from left to right. */
export class Scanner {
  private at = 0;

  constructor(
    private readonly text: string,
    private readonly part: string,
  ) {}

  /** Consumes and returns the match of a sticky pattern at the current position. */
  take(pattern: RegExp): string | undefined {
    pattern.lastIndex = this.at;
    const match = pattern.exec(this.text);
    if (match) this.at += match[0].length;
    return match?.[0];
  }

  skip(expected: string): boolean {
    if (!this.text.startsWith(expected, this.at)) return false;
    this.at += expected.length;
    return true;
  }

  expect(expected: string): void {
    if (!this.skip(expected)) this.fail(`"${expected}"`);
  }

  /** A plain or quoted name of a column, table or key. */
  name(): string {
    const name = this.take(/"[^"\\\p{Cc}]+"|[\p{L}\p{N}_$]+/uy) ?? this.fail('a name');
    return name.replaceAll('"', '');
  }

  /** Everything up to the end. */
  rest(): string {
    const rest = this.text.slice(this.at);
    this.at = this.text.length;
    return rest;
  }

  /** Reads items between commas. */
  list<T>(item: () => T): T[] {
    const items = [item()];
    while (this.skip(',')) items.push(item());
    return items;
  }

  end(): void {
    if (this.at < this.text.length) this.fail('the end');
  }

  fail(expected: string): never {
    const feature = UNSUPPORTED.find(([pattern]) => this.take(pattern) !== undefined);
    if (feature) throw unsupported(feature[1]);
    const found = this.text.slice(this.at, this.at + 20);
    throw new RestError(
      400,
      'PGRST100',
      `failed to parse ${this.part} (${this.text.slice(0, 200)})`,
      `expected ${expected} at character ${this.at + 1}, found ${found ? `"${found}"` : 'the end'}`,
    );
  }
}

export function unquote(text: string): string {
  return text.slice(1, -1).replace(/\\(.)/gs, '$1');
}
