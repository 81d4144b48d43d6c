import { mapPointRows } from '@/data/parties/loyaltyQueries';
import { minor } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { Rounding } from '@/domain/money/rounding';
import { Loyalty } from '@/domain/parties/loyalty';
import { eveOf } from '../books/days';
import { partyCells } from '../books/names';
import { type Cells, type Report, rowsOf } from '../engine/report';
import { byName, holdsAny } from '../engine/sums';

const columns = ['opening', 'earned', 'redeemed', 'expired', 'adjusted', 'closing'];

export const loyaltyPoints: Report = async (asked) => {
  const { from, to } = asked;
  const ledger = await rowsOf(
    asked,
    sql`SELECT l.party_id, p.name, l.kind, l.points_c, l.entry_date, l.expires_at
      FROM loyalty_ledger l JOIN parties p ON p.id = l.party_id AND (p.deleted_at IS NULL OR date(p.deleted_at, '+330 minutes') > ${to})
      WHERE l.deleted_at IS NULL AND l.entry_date <= ${to} ORDER BY l.entry_date, l.created_at, l.id`,
  );
  const rows = Array.from(
    Map.groupBy(ledger, (row) => row.party_id),
    ([id, own]): Cells => {
      const entries = mapPointRows(own);
      const moved = (...kinds: readonly unknown[]) =>
        own
          .filter((row) => `${row.entry_date}` >= from && kinds.includes(row.kind))
          .reduce((sum, row) => sum + minor(row, 'points_c'), 0n);
      const opening = Loyalty.available(entries, eveOf(from)).availableC;
      const closing = Loyalty.available(entries, to).availableC;
      const [earned, redeemed, adjusted] = [moved('earn', 'revert'), -moved('redeem', 'return'), moved('adjust')];
      const expired = opening + earned - redeemed + adjusted - closing;
      const hundredths = Object.entries({ opening, earned, redeemed, expired, adjusted, closing });
      return {
        ...partyCells(id, own[0]?.name),
        id,
        ...Object.fromEntries(hundredths.map(([column, points]) => [column, Rounding.fromMinor(points, 2)])),
      };
    },
  );
  return {
    rows: byName(
      rows.filter((row) => holdsAny(row, columns)),
      'party_name',
    ),
  };
};
