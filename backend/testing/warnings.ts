import { format } from 'node:util';

import { eventually } from './eventually';

/** What is kept off the console, until the end of the file: background work may log it late. */
const expected: string[] = [];
/** What the running test must still log. */
let awaited: string[] = [];

/** For a test that provokes warnings or errors: keeps them off the console, and fails if one is missing. */
export function expectWarning(...texts: string[]): void {
  awaited.push(...texts);
  expected.push(...texts);
}

/** For what the background work of a whole file may log. */
export function ignoreWarnings(...texts: string[]): void {
  expected.push(...texts);
}

/** Any other warning is printed, but fails no test: a busy machine can cause one. */
export function watchConsole(): void {
  for (const method of ['warn', 'error'] as const) {
    const print = console[method];
    console[method] = (...parts: unknown[]) => {
      const line = format(...parts);
      awaited = awaited.filter((text) => !line.includes(text));
      if (!expected.some((text) => line.includes(text))) print(...parts);
    };
  }
}

/** Fails the test that has just ended if an expected warning does not come. */
export async function awaitWarnings(): Promise<void> {
  await eventually(async () => {
    if (awaited.length > 0) throw new Error(`Expected on the console:\n${awaited.join('\n')}`);
  }).finally(() => {
    awaited = [];
  });
}
