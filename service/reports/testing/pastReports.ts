import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import type { ReportDef } from '@/domain/reports/reportDef';
import type { Reports } from './ties';

type Pages = ReadonlyMap<string, unknown>;

/** The reports about a period or a day. Later changes must not affect them, apart from cells that a test excludes. */
export const datedReports = reportCatalogue.reports.filter(({ params }) =>
  params.some(({ id }) => id === 'to' || id === 'date'),
);

/**
 * Runs reports for a period, and gives their pages by name. For each of `firms` it adds the GSTR-1 file, for which the
 * period must be one month.
 */
export async function pagesOf(
  { run, gstr1Json }: Reports,
  { from, to }: { readonly from: string; readonly to: string },
  needed: Readonly<Record<string, string>>,
  {
    defs = datedReports,
    firms = [],
  }: { readonly defs?: readonly ReportDef[]; readonly firms?: readonly string[] } = {},
): Promise<Pages> {
  const pages = new Map<string, unknown>();
  const all: Readonly<Record<string, string>> = { ...needed, from, to, date: to };
  for (const def of defs) {
    const asked = def.params.filter(({ id, required, no_all }) => required || no_all || id === 'from' || id === 'to');
    const params = Object.fromEntries(asked.map(({ id }) => [id, all[id] ?? '']));
    for (const view of def.views ?? ['']) {
      const page = await run(def.id, { ...params, ...(view && { view }) }, { details: true });
      pages.set(`${def.id} ${view}`.trim(), { ...page, meta: null, facets: null });
    }
  }
  for (const firm_id of firms) pages.set(`file of ${firm_id}`, await gstr1Json({ from, to, firm_id }));
  return pages;
}

/**
 * Lists the pages that differ, each with the text around the first difference. The pages and cells in `mayFollow` may
 * differ. So may `overdue_days`, which depends on today's date.
 */
export function movedPages(before: Pages, after: Pages, mayFollow: readonly string[] = []): string[] {
  const follows = new Set(['overdue_days', ...mayFollow]);
  // A figure of the summary is `{ id, value }`, so its name is its `id` and not a key.
  const kept = (page: unknown) =>
    JSON.stringify(page, (key, value) => (follows.has(key) || follows.has(value?.id) ? undefined : value));
  return [...before].flatMap(([name, page]) => {
    const [former, current] = [kept(page), kept(after.get(name)) ?? ''];
    if (former === current || mayFollow.includes(name)) return [];
    const at = Array.from(former).findIndex((letter, index) => letter !== current[index]);
    return [`${name}: ${former.slice(Math.max(0, at - 60), at + 30)} -> ${current.slice(at, at + 30)}`];
  });
}
