// Measures how long it takes to find a spoken name in a list, compared with normalising all names once. Also measures
// how long it takes to load the assistant's card for a record, e.g. for an item or a bill, compared with running only
// the card's SQL statements.
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { ItemRepository } from '@/data/items/itemRepository';
import { text } from '@/data/store/rowReaders';
import type { SqlQuery } from '@/data/store/sql';
import { foldName } from '@/features/assistant/names/foldName';
import { resolveName } from '@/features/assistant/names/resolveName';
import { searchNames } from '@/features/assistant/names/searchNames';
import { loadRecordCard } from '@/features/assistant/record/cards/loadRecordCard';
import type { RecordTarget } from '@/features/assistant/record/recordPlan';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';

const db = await openLargeCompany();
const run = (query: SqlQuery) => db.getAll(query.sql, query.params);

const rows = await run(ItemRepository.namesQuery(busy.companyId));
const items = rows.map((row) => ({ id: text(row, 'id'), name: text(row, 'name') }));
const foldAll = () => items.map(({ name }) => foldName(name));
for (const spoken of ['soap 4210', 'b', 'two and a half inch pvc pipe heavy']) {
  await measure(`resolving "${spoken}" among 10,000 items`, () => resolveName(spoken, items), foldAll);
}
await measure('a key press in a search of them', () => searchNames(items, 'soap 42'), foldAll);

const { t } = createFormatter('en', english);
const named = (id: string) => ({ name: { id, name: '', text: '' } });
const cards: Record<string, Partial<RecordTarget>> = {
  item: { kind: 'item', ...named(busy.itemId) },
  party: { kind: 'party', ...named(busy.partyId) },
  dues: { kind: 'dues', ...named(busy.partyId) },
  points: { kind: 'loyalty', ...named(busy.partyId) },
  'cash and banks': { kind: 'cash_bank' },
  'the last bill': { docType: 'sale' },
  'bill 42': { docType: 'sale', number: '42' },
  'bill 1': { docType: 'sale', number: '1' },
  'payment 42': { docType: 'payment_in', number: '42' },
};
for (const [name, question] of Object.entries(cards)) {
  const target = {
    kind: 'document',
    name: null,
    docType: null,
    number: null,
    screen: null,
    ask: null,
    ...question,
  } as const;
  const statements: SqlQuery[] = [];
  const get = (query: SqlQuery) => {
    statements.push(query);
    return run(query);
  };
  async function load() {
    statements.length = 0;
    const result = await loadRecordCard({ ...busy, get, costView: true, stock: true, godowns: true, t }, target);
    if (result.status !== 'card') throw new Error(`no card for ${name}`);
  }
  await measure(`the card of ${name}`, load, () => Promise.all(statements.map(run)), { runs: 9 });
}

await db.close();
