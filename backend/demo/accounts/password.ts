/** With which all demo accounts sign in. */
export function demoPassword(): string {
  return process.env.DEMO_PASSWORD || 'vondrel-demo';
}
