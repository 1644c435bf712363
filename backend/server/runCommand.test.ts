import { runCommand } from './runCommand';

test('the app of a local command never writes to the backend that .env names for a release', () => {
  const backends = ['https://abcd.supabase.co', 'http://localhost:4300'].map((address) => {
    process.env.BACKEND_URL = address;
    runCommand(async () => {});
    return process.env.BACKEND_URL;
  });
  expect(backends).toEqual(['', 'http://localhost:4300']);
});
