import type { Database } from '../database/database.ts';
import { escapeHtml, page } from '../server/pages.ts';

/** Stores a mail's link: this server sends no mail. */
export async function saveMail(database: Database, email: string, link: string): Promise<void> {
  await database.query('insert into auth.mails (email, link) values ($1, $2)', [email, link]);
}

/** The links that would have been mailed, newest first. */
export async function mailsPage(database: Database): Promise<Response> {
  const { rows } = await database.query<{ email: string; link: string; created_at: Date }>(
    'select email, link, created_at from auth.mails order by id desc limit 50',
  );
  const lines = rows.map(
    ({ email, link, created_at }) =>
      `<tr><td>${created_at.toISOString().slice(0, 16).replace('T', ' ')}</td><td>${escapeHtml(email)}</td>
       <td><a href="${escapeHtml(link)}">New password</a></td></tr>`,
  );
  const none = '<p>No mail so far.</p>';
  return page('Mail', lines.length > 0 ? `<table>${lines.join('')}</table>` : none);
}
