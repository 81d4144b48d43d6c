/*
 * Checks that a form keeps no trace of choices that were replaced later. A seeded random walk
 * makes up to 25 choices in one shop, and each is recorded as a step. The steps are then reduced
 * to those that still count and are played in a fixed order into a second, equal shop. Both
 * documents are saved, and their rows in the ledger and document tables must be the same. The next
 * step depends on the form as it is, so choices have to be made one after another.
 */
import { expect, test } from 'vitest';
import { addRow, shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { seeded } from '@/domain/testing/seeded';
import { openCounter } from './testing';

/**
 * Merging is off because a step finds its line by description. Two lines with the same soap have
 * to stay two lines, or later steps would miss theirs.
 */
const settings = {
  'sale.due_dates': true,
  'sale.link_payments': true,
  'sale.merge_same_item': false,
  'purchase.merge_same_item': false,
  'loyalty.enabled': true,
  'loyalty.redeem_value_per_point': 100,
  'loyalty.max_redeem_pct': 100,
};

/** A shop whose parties differ in state, GST scheme, credit days and loyalty points. */
async function openShop(docType: 'sale' | 'purchase') {
  const counter = await openCounter({ settings });
  const { db, book } = counter;
  await db.execute("UPDATE parties SET credit_days = 15, gst_type = 'composition' WHERE id = ?", [shop.otherCustomer]);
  await db.execute("UPDATE items SET purchase_price = '7' WHERE id = ?", [shop.cup]);
  const gift = { id: 'gift', party_id: shop.trader, kind: 'adjust', points_c: 5_000, entry_date: '2020-01-01' };
  await addRow(db, 'loyalty_ledger', gift);
  // The trader gets one bill of each type, with the type as its id. A sale can then be linked to
  // the bill 'purchase', and a purchase to the bill 'sale'.
  for (const other of ['purchase', 'sale'] as const) await book(other, other, { partyId: shop.trader });
  await db.execute('UPDATE parties SET state_code = NULL WHERE id = ?', [shop.supplier]);
  return { db, editor: await counter.open({ docType }) };
}

type Shop = Awaited<ReturnType<typeof openShop>>;

/**
 * One choice of the user. `party` is the party that the form had before the choice. `line` is the item description that
 * identifies the line that was added, changed or removed.
 */
interface Step {
  readonly what: string;
  readonly line?: string;
  readonly value: string;
  readonly party: string | null;
}

async function choose({ editor }: Shop, { what, line, value }: Step) {
  const { work, now } = editor;
  // Looks the line up by its description, since the same step is played in two shops and a line's
  // key need not be the same in both.
  const { key = '' } = now().state.lines.find(({ itemDescription }) => itemDescription === line) ?? {};
  const paid = `${now().received.rows[0]?.key}`;
  const steps: Readonly<Record<string, () => Promise<unknown>>> = {
    party: () => (value ? editor.pickParty(value) : work((e) => e.pickParty(null))),
    firm: () => work((e) => e.setFirm(value)),
    mode: () => work((e) => e.dispatch({ type: 'setMode', mode: value as 'cash' })),
    date: () => work((e) => e.setDate(value)),
    inclusive: () => work((e) => e.priceMode.set(value === 'yes')),
    points: () => work((e) => [e.loyalty.toggle(value !== ''), value && e.loyalty.setPoints(value)]),
    links: () => work((e) => e.dispatch({ type: 'setBillLinks', links: JSON.parse(value) })),
    way: () => work((e) => [e.received.setRowMode(paid, value), e.received.setRowBankAccount(paid, shop.bankId)]),
    paid: () => work((e) => e.received.setRowAmount(paid, value)),
    add: () => editor.add(value, { itemDescription: line }),
    qty: () => work((e) => e.dispatch({ type: 'setQty', key, qty: value })),
    price: () => work((e) => e.dispatch({ type: 'setPrice', key, price: value })),
    remove: () => work((e) => e.removeRow(key)),
  };
  const field = what as 'notes';
  // A choice without an entry above, i.e. phone, placeOfSupply or notes, is the name of a form
  // field and is set directly. The cast only satisfies the type.
  await (steps[what] ?? (() => work((e) => e.dispatch({ type: 'set', field, value }))))();
}

function nextStep(dice: Dice, { editor }: Shop, at: number): Step | null {
  const { state, partyLocked, firm, loyalty } = editor.now();
  const { docType, partyId: party } = state;
  const onCredit = state.paymentMode === 'credit';
  const isTrader = party === shop.trader;
  const line = dice.oneOf(state.lines)?.itemDescription;
  const links = JSON.stringify([{ invoiceId: docType === 'sale' ? 'purchase' : 'sale', amountMinor: '1000' }]);
  const people = ['', shop.customer, shop.otherCustomer, shop.farCustomer, shop.supplier, shop.trader];
  // Party fills five of the 21 entries and adding a line two, which makes these more frequent. An
  // added line is described by the number of its step, so that no description occurs twice, even
  // after a removal.
  const choices: readonly (readonly [what: string, values: readonly string[], may?: boolean, line?: string])[] = [
    ...Array.from({ length: 5 }, () => ['party', people.filter((id) => id !== (party ?? '')), !partyLocked] as const),
    ['firm', [shop.firmId, shop.otherFirmId], !firm.locked],
    ['mode', ['cash', 'credit']],
    ['date', ['2025-06-01', '2025-07-05']],
    ['inclusive', ['yes', 'no']],
    ['phone', ['98', '97'], party !== null],
    ['placeOfSupply', ['27', '29', '33'], party !== null],
    ['notes', ['Soon', '']],
    ['way', ['upi', 'cash'], onCredit],
    ['paid', ['7', ''], onCredit],
    ['points', ['3', ''], loyalty.show],
    ['links', [links, '[]'], onCredit && isTrader],
    ['add', [shop.soap, shop.cup, shop.oil], true, `${at}`],
    ['add', [shop.soap, shop.cup, shop.oil], true, `${at}`],
    ['qty', ['2', '5'], line !== undefined, line],
    ['price', ['90', '40'], line !== undefined, line],
    ['remove', [''], state.lines.length > 1, line],
  ];
  // An entry that is not allowed now gives null rather than another draw, so a walk may have fewer
  // than 25 choices.
  const [what, values, may = true, own] = dice.oneOf(choices);
  return may ? { what, line: own, value: dice.oneOf(values), party } : null;
}

const ofParty = ['phone', 'placeOfSupply', 'points', 'links'];
const head = ['firm', 'date', 'inclusive', 'party', 'phone', 'placeOfSupply'];

/**
 * Returns the choices that determine the saved document. Leaves out choices that were replaced later, choices on
 * removed lines, and values that were entered for another party. The fields of the head come first, then the lines,
 * then the rest.
 */
function lastChoices(steps: readonly Step[]): Step[] {
  // An empty value means that the party was cleared. It becomes null, because that is how a step
  // records a form without a party.
  const party = steps.findLast(({ what }) => what === 'party')?.value || null;
  const removed = steps.flatMap(({ what, line }) => (what === 'remove' ? line : []));
  // Compares with the final party, not with the latest change. A phone typed for the customer
  // counts again if the user goes to the trader and then back to the customer.
  const remaining = steps.filter(
    (step) => !removed.includes(step.line) && (!ofParty.includes(step.what) || step.party === party),
  );
  // A choice is replaced only by a later one of the same kind on the same line: of the quantities
  // 2 and then 5 on line '4' only 5 stays, whatever happens to line '7'.
  const last = remaining.filter(
    (step, at) => remaining.findLastIndex(({ what, line }) => what === step.what && line === step.line) === at,
  );
  // The party precedes phone and placeOfSupply, which are entered for it. Within the lines and
  // within the rest the old order stays, so a line is added before its quantity is set.
  return [
    ...head.flatMap((name) => last.find(({ what }) => what === name) ?? []),
    ...last.filter(({ line }) => line),
    ...last.filter(({ what, line }) => !line && !head.includes(what)),
  ];
}

const tables = ['invoices', 'invoice_lines', 'journal_lines', 'stock_movements', 'loyalty_ledger', 'bill_links'];

async function stored({ db, editor }: Shop) {
  // The test compares two saved documents. If both saves were refused, equal results would prove nothing.
  expect(await editor.save()).toMatchObject({ ok: true });
  const rows = await Promise.all(tables.map((table) => db.getAll(`SELECT * FROM ${table} ORDER BY hlc, id`)));
  // Leaves out ids and times, which differ between the two shops.
  const withoutIds = (key: string, value: unknown) => (/^(id|hlc|.*_at|doc_time)$/.test(key) ? undefined : value);
  // References such as an invoice's id on its lines hold generated ids, so each of these becomes
  // 'new'. Fixed ids like those of parties and items do not match the pattern and are still
  // compared.
  return JSON.stringify(rows, withoutIds, 1).replace(/[0-9a-f]{8}-[0-9a-f-]{27}/g, 'new');
}

const SEEDS = [1, 3, 4, 5, 6, 7];

test.each(['sale', 'purchase'] as const)(
  'a %s is stored with the last choices, whatever was chosen before them',
  async (type) => {
    for (const seed of SEEDS) {
      const dice = new Dice(seeded(seed));
      const [walked, fresh] = [await openShop(type), await openShop(type)];
      const steps: Step[] = [{ what: 'add', line: 'first', value: shop.soap, party: null }];
      for (const step of steps) await choose(walked, step);
      for (let at = 0; at < 25; at += 1) {
        const step = nextStep(dice, walked, at);
        if (!step) continue;
        steps.push(step);
        await choose(walked, step);
      }
      for (const step of lastChoices(steps)) await choose(fresh, step);
      const way = steps.map(({ what, line = '', value }) => `${what} ${line}=${value}`).join(', ');
      // The message lists the seed and the whole walk, so that a failure can be played again by
      // hand.
      expect(await stored(walked), `seed ${seed}: ${way}`).toBe(await stored(fresh));
    }
  },
  60_000,
);
