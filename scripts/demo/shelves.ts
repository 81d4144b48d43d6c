import { v7 } from 'uuid';
import type { TableName } from '@/data/schema/schema';
import { insertStamp, updateRow } from '@/data/store/rowStamp';
import { type ColumnRecord, insertRows } from '@/data/store/sql';
import { ItemCode } from '@/domain/items/itemCode';
import type { OpenCompany } from './device';
import { type Good, goodsFor } from './goods';
import { type Person, peopleFor } from './people';

export interface StockedGood extends Good {
  readonly id: string;
  readonly taxGroupId: string | null;
  /** In paise, without tax. */
  readonly cost: number;
}

export interface KnownPerson extends Person {
  readonly id: string;
}

export interface Shelves {
  readonly goods: readonly StockedGood[];
  readonly customers: readonly KnownPerson[];
  readonly suppliers: readonly KnownPerson[];
  readonly bankId: string;
  /** Codes of the expense accounts, by name. */
  readonly expenses: Readonly<Record<string, string>>;
  readonly firmId: string;
  readonly godownId: string;
}

/** Converts paise to rupees, as the decimal text in which prices are stored. */
export const rupees = (paise: number) => `${Math.floor(paise / 100)}.${`${paise % 100}`.padStart(2, '0')}`;

const expenseNames = ['Rent', 'Salaries', 'Electricity', 'Transport', 'Tea and snacks', 'Repairs'];

/** Stores the shop's master data, such as its goods, parties and bank account. */
export async function fillShelves(
  company: OpenCompany,
  items: number,
  parties: number,
  from: string,
): Promise<Shelves> {
  const { db, hlc, stateCode } = company;
  const now = new Date(`${from}T03:30:00Z`).toISOString();

  /** Writes the rows, at most 500 in a transaction, because each transaction is uploaded in one request. */
  async function add(table: TableName, rows: readonly ColumnRecord[]): Promise<string[]> {
    const stamped = rows.map((row): ColumnRecord => ({ id: v7(), ...row, ...insertStamp(company, { hlc, now }) }));
    for (let start = 0; start < stamped.length; start += 500) {
      await db.writeTransaction((tx) => insertRows(tx, table, stamped.slice(start, start + 500)));
    }
    return stamped.map(({ id }) => `${id}`);
  }
  const idsBy = async (table: TableName, column: string) =>
    new Map(
      (await db.getAll(`SELECT id, ${column} AS name FROM ${table}`)).map(({ id, name }) => [`${name}`, `${id}`]),
    );

  const units = await idsBy('units', 'code');
  const taxes = await idsBy('tax_groups', 'name');
  const goods = goodsFor(items);
  const names = [...new Set(goods.map(({ category }) => category))];
  const categoryIds = await add(
    'categories',
    names.map((name) => ({ name, parent_id: null })),
  );
  const categories = new Map(names.map((name, index) => [name, categoryIds[index] ?? '']));

  const stocked = goods.map((good): Omit<StockedGood, 'id'> => {
    const taxGroupId = taxes.get(good.gst === null ? 'Exempt' : `GST@${good.gst}%`) ?? null;
    return { ...good, taxGroupId, cost: Math.round((good.mrp * 82) / (100 + Number(good.gst ?? 0))) };
  });
  const itemIds = await add(
    'items',
    stocked.map((good, index) => ({
      kind: 'goods',
      name: good.name,
      sku: ItemCode.format('ITM', index + 1),
      hsn_sac: good.hsn,
      description: '',
      unit_id: units.get(good.unit) ?? null,
      category_id: categories.get(good.category) ?? null,
      tax_group_id: good.taxGroupId,
      gst_rate: good.gst ?? '0',
      cess_rate: '0',
      sale_price: rupees(good.mrp),
      price_inclusive: 1,
      purchase_price: rupees(good.cost),
      purchase_price_inclusive: 0,
      mrp: rupees(good.mrp),
      track_stock: 1,
      track_batch: 0,
      track_serial: 0,
      min_stock: '10',
      location: `Rack ${1 + (index % 12)}`,
      is_active: 1,
    })),
  );
  await add(
    'item_categories',
    stocked.map(({ category }, index) => ({
      item_id: itemIds[index] ?? '',
      category_id: categories.get(category) ?? '',
    })),
  );
  const series = await db.get('SELECT id FROM item_code_series');
  await updateRow(db, 'item_code_series', `${series.id}`, { next_number: items + 1 }, { hlc, now });

  const people = peopleFor(parties, stateCode);
  const partyIds = await add(
    'parties',
    people.map(({ name, kind, phone, gstin }) => ({
      kind,
      name,
      phone,
      email: '',
      gstin,
      gst_type: gstin ? 'regular' : 'unregistered',
      state_code: stateCode,
      currency: 'INR',
      billing_address: '',
      shipping_addresses: '[]',
      credit_days: kind === 'supplier' ? 15 : 30,
      is_active: 1,
    })),
  );
  const storedPeople = people.map((person, index): KnownPerson => ({ ...person, id: partyIds[index] ?? '' }));

  const [bankId = ''] = await add('bank_accounts', [
    {
      name: 'Current account',
      bank_name: 'City Bank',
      account_no: '000111222333',
      ifsc: 'CITY0000001',
      upi_id: 'shop@city',
    },
  ]);
  const accountIds = expenseNames.map(() => v7());
  await add(
    'accounts',
    expenseNames.map((name, index) => ({
      id: accountIds[index] ?? '',
      code: accountIds[index] ?? '',
      name,
      type: 'expense',
      kind: 'ledger',
      group_code: 'G_INDIRECT_EXPENSES',
      is_system: 0,
    })),
  );

  const firmId = `${(await db.get('SELECT id FROM firms WHERE is_default = 1')).id}`;
  await add('doc_prefixes', [{ firm_id: firmId, doc_type: 'sale', prefix: 'INV-', selected: 1 }]);

  return {
    goods: stocked.map((good, index) => ({ ...good, id: itemIds[index] ?? '' })),
    customers: storedPeople.filter(({ kind }) => kind === 'customer'),
    suppliers: storedPeople.filter(({ kind }) => kind === 'supplier'),
    bankId,
    expenses: Object.fromEntries(expenseNames.map((name, index) => [name, accountIds[index] ?? ''])),
    firmId,
    godownId: `${(await db.get('SELECT id FROM branches WHERE is_default = 1')).id}`,
  };
}
