/*
 * Drives the auth service through the client library and plain fetch calls: password sign-in,
 * renewal and sign-out, then the error messages, then the Google page with its code exchange and
 * redirects. Tests create new clients, so that one client can play another tab or a stranger to
 * the sign-in.
 */
import { newClient, newMember, PASSWORD } from '../testing/client';

test('a member signs in with capitals in the e-mail, renews the session and signs out everywhere', async () => {
  const { id, email } = await newMember();
  const client = newClient();
  const { data, error } = await client.auth.signInWithPassword({
    email: email.toUpperCase(),
    password: PASSWORD,
  });
  expect(error).toBeNull();
  expect(data.user?.id).toBe(id);
  const first = data.session!;

  const renewed = await client.auth.refreshSession();
  expect(renewed.data.session?.refresh_token).not.toBe(first.refresh_token);
  // Another tab that had the same token a moment ago gets its session too.
  const otherTab = newClient();
  // The first token was already used for the renewal above. It still serves because the renewed
  // token has not been used yet; after that, using the first one again would end the session.
  expect((await otherTab.auth.refreshSession(first)).data.user?.id).toBe(id);
  expect((await otherTab.auth.getUser()).data.user?.id).toBe(id);

  // The demo data may have been reset, with another key, while the app was open.
  const foreign = `${first.access_token.slice(0, -4)}AAAA`;
  // The header and payload are intact and only the end of the signature differs. The server
  // answers with the code session_not_found, which the client reports as a missing session.
  expect((await newClient().auth.getUser(foreign)).error?.message).toMatch('Auth session missing');

  // Both clients share one session, since a renewal keeps the session's id. Ending it therefore
  // also stops the other tab, whose refresh token no longer finds a session to join.
  await client.auth.signOut();
  expect((await otherTab.auth.getUser()).error?.message).toMatch('Auth session missing');
  expect((await otherTab.auth.refreshSession(first)).error?.message).toMatch('Not Found');
});

test('errors are sentences that the app can show', async () => {
  const { email } = await newMember();
  const { auth } = newClient();
  // The messages below stand in the order of these calls. A trailing space is not trimmed: at
  // sign-in it makes the address unknown, at sign-up it breaks the format. "User already
  // registered" needs a server that does not confirm addresses, because otherwise a taken address
  // gets no error.
  const messages = [
    await auth.signInWithPassword({ email, password: 'a-wrong-password' }),
    await auth.signInWithPassword({ email: 'nobody@vondrel.test', password: PASSWORD }),
    await auth.signInWithPassword({ email: `${email} `, password: PASSWORD }),
    await auth.signUp({ email: email.toUpperCase(), password: PASSWORD }),
    await auth.signUp({ email: 'blank@vondrel.test ', password: PASSWORD }),
    await auth.signUp({ email: 'short@vondrel.test', password: 'short' }),
    await auth.resetPasswordForEmail(email, { redirectTo: 'https://elsewhere.test/auth/callback' }),
  ].map(({ error }) => error?.message);
  expect(messages).toEqual([
    'Invalid login credentials',
    'Invalid login credentials',
    'Invalid login credentials',
    'User already registered',
    'Unable to validate email address: invalid format',
    'Password should be at least 6 characters.',
    'This address may not stand in the mail',
  ]);
});

describe('Google', () => {
  const redirectTo = 'vondrel://auth/callback';

  /** Makes a choice on the page and returns the redirect's URL. */
  async function choose(address: string, account: string): Promise<URL> {
    const body = new URLSearchParams({ account });
    // The redirect leads to the app's own scheme, which fetch cannot follow, so the test reads the
    // location header itself.
    const response = await fetch(address, { method: 'POST', body, redirect: 'manual' });
    return new URL(response.headers.get('location')!);
  }

  test('leads back with a code that serves once, and only its own client', async () => {
    const client = newClient();
    const { data } = await client.auth.signInWithOAuth({
      provider: 'google',
      options: { redirectTo, skipBrowserRedirect: true },
    });
    expect(await (await fetch(data.url!)).text()).toMatch('demo@vondrel.test');

    const stolen = (await choose(data.url!, 'new@vondrel.test')).searchParams.get('code')!;
    const thief = newClient();
    // Gives the second client a verifier of its own to send, one that does not fit the challenge
    // stored with the code.
    await thief.auth.signInWithOAuth({
      provider: 'google',
      options: { skipBrowserRedirect: true },
    });
    expect((await thief.auth.exchangeCodeForSession(stolen)).error?.message).toMatch('verifier');

    // The failed exchange used up the first code, so a new one is needed. The page's address still
    // carries the first client's challenge.
    const target = await choose(data.url!, 'new@vondrel.test');
    expect(target.href).toMatch(/^vondrel:\/\/auth\/callback\?code=/);
    const code = target.searchParams.get('code')!;
    const exchanged = await client.auth.exchangeCodeForSession(code);
    expect(exchanged.data.user?.email).toBe('new@vondrel.test');
  });

  test('a denied sign-in is reported, and no other redirect is allowed', async () => {
    const { auth } = newClient();
    const start = async (target: string) =>
      (
        await auth.signInWithOAuth({
          provider: 'google',
          options: { redirectTo: target, skipBrowserRedirect: true },
        })
      ).data.url!;
    const refused = await choose(await start(redirectTo), '');
    expect(refused.searchParams.get('error_description')).toMatch('refused');
    const own = `${process.env.BACKEND_URL}/auth/callback`;
    expect((await fetch(await start(own))).status).toBe(200);
    // The second target normalizes to the path /other. In the third, localhost is only the user
    // name and elsewhere.test is the host.
    for (const target of [
      'https://elsewhere.test/auth/callback',
      'vondrel://auth/callback/../other',
      `${own.replace('localhost', 'localhost@elsewhere.test')}`,
    ]) {
      expect((await fetch(await start(target))).status).toBe(400);
    }
  });
});
