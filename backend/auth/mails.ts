/*
 * Keeps the mails that the auth service would send in a table and lists the latest 50 as an HTML
 * page, where their links can be opened.
 */
import type { Database } from '../database/database.ts';
import { escapeHtml, page } from '../server/pages.ts';

type Mail = { email: string; subject: string; link: string };

/** Stores a mail's link: this server sends no mail. */
export async function saveMail(database: Database, { email, subject, link }: Mail): Promise<void> {
  // The link is stored unchanged, because confirmAddress finds the user by comparing the opened
  // URL with it.
  const columns = [email, subject, link];
  await database.query(
    'insert into auth.mails (email, subject, link) values ($1, $2, $3)',
    columns,
  );
}

/** The links that would have been mailed, newest first. */
export async function mailsPage(database: Database): Promise<Response> {
  const { rows } = await database.query<Mail & { created_at: Date }>(
    'select email, subject, link, created_at from auth.mails order by id desc limit 50',
  );
  // The first 16 characters of the ISO text reach to the minute, and the time is in UTC.
  const lines = rows.map(
    ({ email, subject, link, created_at }) =>
      `<tr><td>${created_at.toISOString().slice(0, 16).replace('T', ' ')}</td><td>${escapeHtml(email)}</td>
       <td><a href="${escapeHtml(link)}">${subject}</a></td></tr>`,
  );
  const none = '<p>No mail so far.</p>';
  return page('Mail', lines.length > 0 ? `<table>${lines.join('')}</table>` : none);
}
