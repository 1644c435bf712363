import { utcDate } from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';

import type { TitleNewsPost } from './titleNews';

const SUMMARY_LENGTH = 180;

/** Markdown as plain text, cut between words when it is longer than the maximum. */
export function blogPlainSummary(
  markdown: string | null | undefined,
  maxLength = SUMMARY_LENGTH,
): string {
  const text = (markdown ?? '')
    .replace(/```[\s\S]*?```/g, ' ')
    .replace(/!\[[^\]]*\]\([^)]*\)/g, ' ')
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/[#>*_`~-]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
  if (text.length <= maxLength) return text;
  return `${text.slice(0, maxLength).replace(/\s+\S*$/, '')}…`;
}

/** The text under the title of a post: its excerpt, else the beginning of its body. */
export function blogTeaser(post: Pick<TitleNewsPost, 'excerpt' | 'body_md'>): string {
  return post.excerpt?.trim() || blogPlainSummary(post.body_md, SUMMARY_LENGTH);
}

/** The day of a post in the post's own language. */
export function formatBlogDate(
  instant: string | null | undefined,
  locale: string | null = 'en',
): string {
  const date = new Date(instant || NaN);
  if (Number.isNaN(date.getTime())) return '';
  try {
    return dateText(
      date,
      { year: 'numeric', month: 'short', day: 'numeric' },
      locale === 'fa' ? 'fa-IR' : 'en-US',
    );
  } catch {
    return utcDate(date);
  }
}
