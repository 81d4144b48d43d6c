import { expect, test } from 'vitest';
import { FinalizeException } from '@/data/finalizer/failures';
import { Dice } from '@/data/testing/dice';
import { rareActions } from '@/data/testing/rareActions';
import { ServerCopy } from '@/data/testing/serverCopy';
import { Shopkeeper } from '@/data/testing/shopkeeper';
import { seeded } from '@/domain/testing/seeded';
import { openTestDevice } from '../testing/testDevice';
import { openTestShop } from '../testing/testShop';

// Add any seed that finds a fault.
test.each([7])(
  'none of hundreds of random operations of a shop is refused (seed %i)',
  async (seed) => {
    const shop = await openTestShop();
    for (const key of ['godown.enabled', 'loyalty.enabled']) shop.set(key, true);
    const device = await openTestDevice(shop, 'counter1');
    await device.pull();
    const { db, hlc, finalizer } = device;
    const [copy, dice] = [new ServerCopy(), new Dice(seeded(seed))];
    const keeper = new Shopkeeper(db, finalizer, copy, dice);
    const rare = Object.values(rareActions(keeper, db, hlc, dice));
    const actions = [...Object.values(keeper.actions), ...rare, keeper.actions.amend, keeper.actions.convert];
    for (let step = 1; step <= 300; step += 1) {
      await Promise.resolve(dice.oneOf(actions)()).catch((error) => {
        if (!(error instanceof FinalizeException)) throw error;
      });
      await copy.receive(db);
      // Settings change while bills wait for their upload.
      if (step % 40 === 0) shop.set('loyalty.enabled', step % 80 === 0);
      if (step % 10 === 0) await device.push();
    }
    await device.push();
    expect(shop.rows('sync_rejections').map(({ data }) => `${data.reason} ${data.doc_type} ${data.message}`)).toEqual(
      [],
    );
    expect(shop.rows('invoices').length).toBeGreaterThan(50);
  },
  60_000,
);
