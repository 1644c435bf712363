import { yearOf } from '@/core/values/calendarDay';
type DateText = string | null | undefined;

/** The earliest and latest year of these dates, and both as a text: "1999–2005" or "2010". */
export function yearSpanOf(dates: DateText[]) {
  const years = [...new Set(dates.map(yearOf))].filter((year) => year !== null);
  if (years.length === 0) return { minYear: null, maxYear: null, yearRange: null };
  const [minYear, maxYear] = [Math.min(...years), Math.max(...years)];
  const yearRange = minYear === maxYear ? String(minYear) : `${minYear}–${maxYear}`;
  return { minYear, maxYear, yearRange };
}
