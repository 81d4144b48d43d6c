import { pastOf } from '@/data/store/pastOf';
import { str, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { PartyKind } from '@/domain/parties/partyValidation';
import { agedItems } from '@/domain/payments/agedItems';
import type { Way } from '@/domain/payments/partyAccount';
import { daysBetween } from '@/domain/shared/daysBetween';
import { valuesOn } from '@/domain/shared/formerValues';
import { partyCells } from '../books/names';
import { type DatedItem, openItemsOn } from '../books/openItems';
import { type Cells, type Report, rowsOf } from '../engine/report';
import { byName, holdsAny, moneySum } from '../engine/sums';

const ages = ['current', 'd1_30', 'd31_60', 'd61_90', 'd90_plus'] as const;

const ageOf = (since: string, onDay: string): string =>
  ages[Math.min(Math.max(Math.ceil(daysBetween(since, onDay) / 30), 0), ages.length - 1)] ?? 'current';

const sumOf = (items: readonly DatedItem[]) => items.reduce((sum, { minor }) => sum + minor, 0n);

function agedCells(items: readonly DatedItem[], onDay: string): Cells & { readonly net: bigint } {
  const { owed, creditMinor } = agedItems(items);
  const cells: Record<string, bigint> = Object.fromEntries(ages.map((age) => [age, 0n]));
  for (const item of owed) {
    const age = ageOf(item.day, onDay);
    cells[age] = (cells[age] ?? 0n) + item.minor;
  }
  const total = sumOf(owed);
  const bills = owed.filter(({ onBill }) => onBill);
  // A bill without a due date is never overdue, however old it is.
  const late = bills.filter(({ dueDate }) => dueDate && dueDate < onDay);
  return {
    ...cells,
    total,
    unadjusted: creditMinor,
    net: total - creditMinor,
    overdue: sumOf(late),
    bills: BigInt(bills.length),
    overdue_bills: BigInt(late.length),
  };
}

/**
 * Whether the aging report of one side lists a party. `way` "in" is the sales side, "out" the purchase side. Without
 * this check, a customer who owes for a sale would also be among the suppliers, with a negative amount.
 */
function isListed(kind: string, way: Way, items: readonly DatedItem[], net: bigint): boolean {
  const [ownKind, otherKind] =
    way === 'in' ? [PartyKind.customer, PartyKind.supplier] : [PartyKind.supplier, PartyKind.customer];
  if (kind === ownKind || items.some(({ own }) => own === 'goods')) return true;
  return kind !== otherKind && (net > 0n || items.some(({ own }) => own === 'money'));
}

const money = [...ages, 'total', 'unadjusted', 'net'];

const aging =
  (way: Way): Report =>
  async (asked) => {
    const items = await openItemsOn(asked, way);
    const parties = new Map(
      (await rowsOf(asked, sql`SELECT id, name, kind, past FROM parties`)).map((row) => [str(row, 'id'), row]),
    );
    const rows = Array.from(items, ([id, open]): Cells[] => {
      const party = parties.get(id as string) ?? {};
      const cells = { ...partyCells(id, party.name), id, ...agedCells(open, asked.to) };
      return holdsAny(cells, money) &&
        isListed(text(valuesOn(pastOf(party), party, asked.to), 'kind'), way, open, cells.net)
        ? [cells]
        : [];
    });
    return {
      rows: byName(rows.flat(), 'party_name'),
      figures: (shown) => ({
        // Everything that is not overdue. An amount without a due date is never overdue, even if it is in the column
        // for old amounts.
        current: moneySum(shown, 'total') - moneySum(shown, 'overdue'),
        overdue: moneySum(shown, 'overdue'),
        bills: Number(moneySum(shown, 'bills')),
        overdue_bills: Number(moneySum(shown, 'overdue_bills')),
      }),
    };
  };

export const saleAging = aging('in');
export const purchaseAging = aging('out');
