/** Which of a pair's two texts a count takes: in Persian nought is singular as well. */
export function pluralCategory(language: string, count: number): 'one' | 'other' {
  const singular = language === 'fa' ? count >= 0 && count <= 1 : count === 1;
  return singular ? 'one' : 'other';
}
