import { crowdedData, largeData } from './data/data.ts';
import { FUNCTIONS } from './functions.ts';
import { medians, ms, type Options, print, timed, times } from './measure.ts';
import { asCaller, type Caller, type Database } from '../database/database.ts';
import { memberId } from '../demo/ids.ts';
import { openData } from '../server/data.ts';
import { temporaryCopy } from '../testing/preparedData.ts';

const RUNS = 21;
const MAX_GROWTH = { ownRows: 12, otherMembers: 1.5 };
/** Short calls vary by this much. */
const TOLERANCE_MS = 2;

export function memberCaller(name: string): Caller {
  const role = 'authenticated';
  return { role, claims: { sub: memberId(name), role }, headers: {} };
}

function timeCall(database: Database, member: string, statement: string): Promise<number> {
  return asCaller(database, memberCaller(member), async (sql) => {
    await sql.exec('savepoint bench');
    // Counters change at the end of a transaction.
    const time = await timed(() => sql.exec(`${statement}; set constraints all immediate`));
    await sql.exec('rollback to bench');
    return time;
  });
}

/**
 * Prints how each call grows with ten times the member's rows, and ten times the other members. The
 * process fails when one misses its target.
 */
export async function benchFunctions({ includes }: Options): Promise<void> {
  const { database } = await openData(temporaryCopy(await largeData()));
  const { database: crowded } = await openData(temporaryCopy(await crowdedData()));
  print('Database functions', ['medium', 'large', 'own x10', 'rest x10']);
  for (const { name, sql, readsAllMembers, isCached } of FUNCTIONS.filter((call) =>
    includes(call.name),
  )) {
    if (isCached) await Promise.all([database.exec(sql), crowded.exec(sql)]);
    const [medium = NaN, large = NaN, amongMany = NaN] = await medians(RUNS, [
      () => timeCall(database, 'medium', sql),
      () => timeCall(database, 'large', sql),
      () => timeCall(crowded, 'medium', sql),
    ]);
    const [ownRows, otherMembers] = [large / medium, amongMany / medium];
    const maxForOthers = readsAllMembers ? MAX_GROWTH.ownRows : MAX_GROWTH.otherMembers;
    const isOver =
      large > MAX_GROWTH.ownRows * medium + TOLERANCE_MS ||
      amongMany > maxForOthers * medium + TOLERANCE_MS;
    if (isOver) process.exitCode = 1;
    const note = isOver ? `over the target of ${MAX_GROWTH.ownRows} x and ${maxForOthers} x` : '';
    print(name, [ms(medium), ms(large), times(ownRows), times(otherMembers)], note);
  }
  await Promise.all([database.close(), crowded.close()]);
}
