import { newMember } from '../testing/client';

const DRAWING = '<svg xmlns="http://www.w3.org/2000/svg"><script>alert(1)</script></svg>';
const options = { contentType: 'image/jpeg', upsert: true };

test('a member uploads avatars under the own id only, and they are served with their real type', async () => {
  const [mine, other] = [await newMember(), await newMember()];
  const bucket = mine.client.storage.from('avatars');
  const name = `${mine.id}/avatar-1.jpg`;

  expect((await bucket.upload(name, 'first', options)).error).toBeNull();
  const drawing = new Blob([DRAWING], { type: 'image/jpeg' });
  expect((await bucket.upload(name, drawing, options)).error).toBeNull();
  const picture = await fetch(bucket.getPublicUrl(name).data.publicUrl);
  expect(await picture.text()).toBe(DRAWING);
  expect(picture.headers.get('content-type')).toBe('image/svg+xml');
  expect(picture.headers.get('content-security-policy')).toMatch('sandbox');

  for (const path of [`${other.id}/avatar-1.jpg`, name.replace(mine.id, 'x'), 'avatar-1.jpg']) {
    expect((await bucket.upload(path, 'x', options)).error?.message).toMatch('security policy');
  }
  const replaced = await other.client.storage.from('avatars').upload(name, 'x', options);
  expect(replaced.error?.message).toMatch('security policy');
  const script = await bucket.upload(name, 'x', { ...options, contentType: 'text/html' });
  expect(script.error?.message).toMatch('text/html is not supported');
});

test('a huge avatar is rejected, and one made of comments does not stall the server', async () => {
  const { client, id } = await newMember();
  const bucket = client.storage.from('avatars');
  const name = `${id}/avatar-1.jpg`;
  const huge = await bucket.upload(name, 'x'.repeat(9_000_000), options);
  expect(huge.error?.message).toMatch('maximum allowed size');

  const typeOf = async (content: string) => {
    await bucket.upload(name, content, options);
    return (await fetch(bucket.getPublicUrl(name).data.publicUrl)).headers.get('content-type');
  };
  const comments = '<!---->'.repeat(40);
  expect(await typeOf(comments)).toBe('application/octet-stream');
  expect(await typeOf(`<?xml version="1.0"?>\n${comments}\n${DRAWING}`)).toBe('image/svg+xml');
});
