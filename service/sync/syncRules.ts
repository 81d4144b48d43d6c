import { AppSchema, type TableName, tableColumns } from '@/data/schema/schema';

const intro = `# What a PowerSync service gives a device: the rows of the company that its token names, as long as its user is a member.
# Made from the schema: \`npm test -- syncRules -u\` writes it anew. Each change of these rules makes every device download
# its company again, so a service takes a new version over only for an app that needs it.`;

const synced = AppSchema.tables.flatMap(({ name, localOnly }) => (localOnly ? [] : [name as TableName]));

/** Names each column, so that columns that only the server uses are never sent to devices. */
const select = (table: TableName, where = '') =>
  `      - SELECT ${[...tableColumns[table]].join(', ')} FROM ${table}${where}`;

/** The sync rules for a PowerSync service whose database has the app's tables. */
export function syncRules(): string {
  const ofCompany = synced.filter((table) => tableColumns[table].has('company_id'));
  const ofAll = synced.filter((table) => table !== 'companies' && !ofCompany.includes(table));
  return `${intro}
bucket_definitions:
  company:
    parameters: >-
      SELECT company_id FROM company_members
      WHERE user_id = request.user_id() AND company_id = request.jwt() ->> 'company_id' AND deleted_at IS NULL
    data:
${select('companies', ' WHERE id = bucket.company_id')}
${ofCompany.map((table) => select(table, ' WHERE company_id = bucket.company_id')).join('\n')}
  everyone:
    data:
${ofAll.map((table) => select(table)).join('\n')}
`;
}
