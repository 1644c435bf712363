// One process of `screenLanes.ts`: measures the screens that its arguments name.
import { SCREENS } from './screens.ts';
import { measureScreens } from './screenTraffic.ts';

await measureScreens(
  SCREENS.filter(({ name }) => process.argv.includes(name)),
  process.argv.includes('--verbose'),
);
process.stdout.write('', () => process.exit());
