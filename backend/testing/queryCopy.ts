import { execFile } from 'node:child_process';
import { promisify } from 'node:util';

/**
 * Runs the statements on a copy of the demo data, as its owner, and returns the rows of the last one. It
 * takes a process of its own: PGlite does not load under Jest.
 */
export async function queryCopy(statements: string): Promise<unknown> {
  const command = ['--import', 'tsx', 'backend/testing/queryData.ts', statements];
  const { stdout } = await promisify(execFile)(process.execPath, command, { env: process.env });
  return JSON.parse(stdout);
}
