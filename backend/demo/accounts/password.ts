/** The password of all demo accounts. */
export function demoPassword(): string {
  return process.env.DEMO_PASSWORD || 'vondrel-demo';
}
