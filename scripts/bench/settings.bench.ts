import { TaxRepository } from '@/data/company/taxRepository';
import { Hlc } from '@/data/store/clock';
import { openLargeCompany } from './largeCompany';
import { measure } from './measure';

const db = await openLargeCompany();
const taxes = new TaxRepository(db, new Hlc('bench'));

// No index leads from a tax to its bill lines. An unused tax is the slowest to check, because all lines are read.
const scan = () => db.getAll("SELECT 1 FROM invoice_lines WHERE tax_rate_id = 'unused' LIMIT 1");

for (const kind of ['rate', 'group'] as const) {
  await measure(`whether an unused tax ${kind} is in use`, () => taxes.usage(kind, 'unused'), scan, {
    runs: 7,
    warmUp: 1,
  });
}
await db.close();
