import type { Decimal } from '@/domain/money/decimal';
import type { Row } from '../store/database';
import { Repository } from '../store/repository';
import { dec, text } from '../store/rowReaders';
import { insertStamp } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql } from '../store/sql';

export interface UnitConversionPair {
  readonly id: string;
  readonly baseUnitId: string;
  readonly secondaryUnitId: string;
  /** How many secondary units make one base unit. */
  readonly factor: Decimal;
}

export interface UnitConversionInput extends Omit<UnitConversionPair, 'id'> {
  readonly orgId: string;
  readonly companyId: string;
}

/** The unit conversions that items have used, offered again for other items. A pair of units may have several. */
export class UnitConversionRepository extends Repository {
  static listQuery(companyId: string): SqlQuery {
    return sql`SELECT id, base_unit_id, secondary_unit_id, factor FROM unit_conversions
      WHERE company_id = ${companyId} AND deleted_at IS NULL ORDER BY created_at, id`;
  }

  static map(rows: readonly Row[]): UnitConversionPair[] {
    return rows.flatMap((row) => {
      const factor = dec(row, 'factor');
      const units = { baseUnitId: text(row, 'base_unit_id'), secondaryUnitId: text(row, 'secondary_unit_id') };
      return factor ? [{ id: text(row, 'id'), ...units, factor }] : [];
    });
  }

  /** Returns the id of a conversion, and adds the conversion if it does not exist yet. */
  async ensure({ baseUnitId, secondaryUnitId, factor, ...owner }: UnitConversionInput): Promise<string> {
    const query = UnitConversionRepository.listQuery(owner.companyId);
    return this.db.writeTransaction(async (tx) => {
      const known = UnitConversionRepository.map(await tx.getAll(query.sql, query.params)).find(
        (pair) => pair.baseUnitId === baseUnitId && pair.secondaryUnitId === secondaryUnitId && pair.factor.eq(factor),
      );
      if (known) return known.id;
      const id = this.uuid();
      const units = { base_unit_id: baseUnitId, secondary_unit_id: secondaryUnitId, factor: factor.toFixed() };
      const stamp = insertStamp(owner, this.stamps());
      await insertRows(tx, 'unit_conversions', [{ id, ...units, ...stamp }]);
      return id;
    });
  }
}
