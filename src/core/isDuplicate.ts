/** Whether the backend refused a row because there is one with the same key. */
export function isDuplicate(error: unknown): boolean {
  return (error as { code?: string } | null)?.code === '23505';
}
