import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import type { ReportDef } from '@/domain/reports/reportDef';
import type { Report } from './engine/report';
import { partyStatement } from './parties/statement';
import { purchaseRegister, saleRegister } from './trade/registers';

const reports = new Map<string, Report>(
  Object.entries({
    sale: saleRegister,
    purchase: purchaseRegister,
    party_statement: partyStatement,
  }),
);

/** A report of the catalogue with what computes it. */
export function reportOf(id: string): { readonly def: ReportDef; readonly compute: Report } {
  const [def, compute] = [reportCatalogue.reports.find((each) => each.id === id), reports.get(id)];
  if (!def || !compute) throw new Error(`Nothing computes the report ${id}.`);
  return { def, compute };
}
