import { expect, test } from 'vitest';
import { seeded } from '@/domain/testing/seeded';
import { Hlc } from '../store/clock';
import { text } from '../store/rowReaders';
import { bookFaults, chequeFaults } from '../testing/bookFaults';
import { addSetting, openTestCompany, shop } from '../testing/company';
import { Dice } from '../testing/dice';
import { ServerCopy, type Upload } from '../testing/serverCopy';
import { Shopkeeper } from '../testing/shopkeeper';
import { FinalizeException } from './failures';
import { Finalizer } from './finalizer';

/** Opens a shop whose ids and times are the same in every run, so that a failure can be repeated. */
async function openWalk(seed: number) {
  const db = await openTestCompany();
  for (const key of ['godown.enabled', 'loyalty.enabled']) await addSetting(db, key, true);
  let ids = 0;
  const uuid = () => `id-${`${ids++}`.padStart(6, '0')}`;
  const hlc = new Hlc(shop.deviceId, () => new Date('2025-06-15T10:20:30.000Z'));
  const finalizer = new Finalizer({ db, hlc, deviceId: shop.deviceId, userId: shop.userId, uuid });
  const copy = new ServerCopy();
  const dice = new Dice(seeded(seed));
  return { db, copy, dice, shopkeeper: new Shopkeeper(db, finalizer, copy, dice) };
}

/**
 * Checks that the timestamps of an operation rise, and that all its rows are uploaded together. If only some of the
 * rows arrived, debits and credits would differ.
 */
function uploadFaults(uploads: readonly Upload[], lastStamp: string): string[] {
  const stamps = uploads.flatMap(({ columns }) => (columns.hlc ? [text(columns, 'hlc')] : []));
  const fallingStamps = stamps.flatMap((stamp, index) =>
    stamp > (stamps[index - 1] ?? lastStamp) ? [] : [`stamp ${stamp} falls`],
  );
  const transactions = new Set(uploads.map((upload) => upload.transaction));
  return transactions.size > 1 ? [...fallingStamps, 'one operation was split over several uploads'] : fallingStamps;
}

// Each seed gives other random operations. If another seed ever makes this test fail, add it here.
test.each([15])(
  'the accounts are consistent after each of hundreds of random operations (seed %i)',
  async (seed) => {
    const { db, copy, dice, shopkeeper } = await openWalk(seed);
    const names = Object.keys(shopkeeper.actions) as (keyof typeof shopkeeper.actions)[];
    // Records are created more often than they are cancelled or deleted. Otherwise, few bills would live long enough to
    // be linked to others.
    const frequentActions = ['sell', 'buy', 'offer', 'convert', 'pay', 'amend', 'setOff', 'useAdvance'] as const;
    const weightedNames = [...names, ...frequentActions, ...frequentActions];
    const writeCounts = new Map(names.map((name) => [name, 0]));
    let stamp = '';
    for (let step = 1; step <= 400; step++) {
      const name = dice.oneOf(weightedNames);
      let refusal = '';
      try {
        await shopkeeper.actions[name]();
      } catch (error) {
        // Any other error is a fault in the app, and no refusal.
        if (!(error instanceof FinalizeException)) throw new Error(`step ${step}, ${name}`, { cause: error });
        refusal = error.message;
      }
      const uploads = await copy.receive(db);
      if (uploads.length > 0) writeCounts.set(name, (writeCounts.get(name) ?? 0) + 1);
      const faults = [
        ...(refusal && uploads.length > 0 ? [`refused, and still wrote ${uploads.length} rows`] : []),
        ...uploadFaults(uploads, stamp),
        ...bookFaults(copy),
        ...(step % 10 === 0 ? await chequeFaults(db, copy) : []),
      ];
      expect(faults, `step ${step}, ${name} ${refusal}`).toEqual([]);
      stamp = text(uploads.findLast(({ columns }) => columns.hlc)?.columns ?? {}, 'hlc') || stamp;
    }
    const neverWritten = names.filter((name) => writeCounts.get(name) === 0);
    expect(neverWritten, 'a walk that is always refused shows nothing').toEqual([]);
  },
  60_000,
);
