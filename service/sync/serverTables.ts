import { v5 } from 'uuid';
import { AppSchema } from '@/data/schema/schema';
import { helpTopicRows } from '../company/help/helpTopics';
import type { CompanyRow } from '../store/companyRows';

const synced = AppSchema.tables.filter(({ localOnly }) => !localOnly);
const rupee = { code: 'INR', name: 'Indian Rupee', symbol: '₹', minor_units: 2 };

/** Each table needs a primary key. Without one PostgreSQL refuses all updates of a published table. */
const createSql = ({
  name,
  columns,
}: (typeof synced)[number]) => `CREATE TABLE IF NOT EXISTS ${name} (id text PRIMARY KEY);
ALTER TABLE ${name}
${columns.map((column) => `  ADD COLUMN IF NOT EXISTS ${column.name} ${column.type === 'INTEGER' ? 'bigint' : 'text'}`).join(',\n')};`;

const literal = (value: unknown) => (typeof value === 'number' ? `${value}` : `'${`${value}`.replaceAll("'", "''")}'`);

function fillSql({ table, id, data }: CompanyRow): string {
  const row = { id, ...data };
  const columns = Object.keys(data);
  return `INSERT INTO ${table} (${Object.keys(row).join(', ')}) VALUES (${Object.values(row).map(literal).join(', ')})
  ON CONFLICT (id) DO UPDATE SET ${columns.map((column) => `${column} = excluded.${column}`).join(', ')};`;
}

/**
 * SQL that prepares the PostgreSQL database behind a PowerSync service: tables, publication, and the rows that all
 * companies share. Run it again after an update to add new tables and columns.
 */
export function serverTables(): string {
  const shared = [{ table: 'currencies', id: v5('INR', v5.URL), data: rupee } as const, ...helpTopicRows];
  return `BEGIN;
SET LOCAL client_min_messages = warning;
${synced.map(createSql).join('\n')}
${shared.map(fillSql).join('\n')}
DO $$ BEGIN CREATE PUBLICATION powersync; EXCEPTION WHEN duplicate_object THEN NULL; END $$;
ALTER PUBLICATION powersync SET TABLE ${synced.map(({ name }) => name).join(', ')};
COMMIT;`;
}
