/** The plural form for a count; in Persian, zero is singular too. */
export function pluralCategory(language: string, count: number): 'one' | 'other' {
  const singular = language === 'fa' ? count >= 0 && count <= 1 : count === 1;
  return singular ? 'one' : 'other';
}
