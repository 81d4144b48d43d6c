/*
 * Builds the text that tells the language model how to fill in a report request: fixed rules, then
 * a line for each report made from its definition. The rules refer to the notation of those lines,
 * such as `toggles.<id>`, "(required)" and the top columns, so a change to the format must be made
 * in both places.
 */
import { rankColumns } from '@/domain/reports/rankColumns';
import type { ReportDef, ReportParamDef } from '@/domain/reports/reportDef';
import { reportDefs } from '../../reports/model/reportDefs';
import { nameFieldOf } from './nameFields';

/** Instructions for the language model. Only in English, since they are never shown to users. */
export const reportRunRules = [
  "- report_run gives numbers over a period (sales this month, profit, one party's statement or khata). One thing in its present state (find, open or show an item, a party, its balance or dues, loyalty points, a bill by number, cash and bank, a screen) is record_open, not a report.",
  '- period is today, yesterday, week (this week), month (this month), last_month, quarter (this quarter), fy (this financial year) or last_fy (last financial year; "last year" means last_fy). Otherwise send a range: {"from": "YYYY-MM-DD", "to": "YYYY-MM-DD"}.',
  '- A report without dates (stock_summary, low_stock) still takes a period: use "month".',
  '- ask is the one summary number asked for; leave it out when the user only wants to see the report.',
  '- Names: a report line lists the name slots that it takes (party, item, category, firm, party_group, bank, godown, user). Fill one as {"text": the name as said}, only when the user said it. "(required)" marks a name that the report needs: never invent one and never ask for it yourself; still call the tool with the name left out, and the device asks.',
  '- party is a customer or supplier (shop or person names, names ending in traders or stores); user is one of the shop\'s own staff, only when the user says that the bills were made by that person ("Oviyan billed", "by Oviyan").',
  '- top answers who or which has the most (highest; least or lowest means order asc): send {"by": one of the report line\'s top columns}, and the app ranks the rows. Most loyalty points is loyalty with top closing; who owes us most is all_parties with top balance; best-selling party is party_totals with top sale; most profitable item is item_profit with top net_profit; highest stock value is stock_summary with top stock_value. A question for one total (no who or which) uses ask, not top.',
  '- A toggle (toggles.<id> in a report line) is a yes or no option of the report; set it to true inside toggles only when the user asks for it (in_stock means only items in stock).',
  "- Report words: sale for sales, bills and invoices; purchase for purchases; party_statement for one party's ledger, khata or statement; expense for expenses; cash_flow for cash in and out; bank_statement for bank deposits and withdrawals; day_book for all of a day's entries; stock_summary for stock on hand or value; low_stock for items running low; profit_loss for profit; payments for money received or paid (collections).",
  '- How many bills is sale or purchase with ask bills. Unpaid or late bills without a period are sale_aging or purchase_aging, with ask bills or overdue_bills for their number. What one party paid is party_statement with ask money_in: payments leaves out the money taken on bills. Sales month by month is month_totals.',
].join('\n');

/**
 * Writes a parameter in the form that the rules describe. A name appears as its field, e.g.
 * `party`, and not as the parameter id `party_id`, because the request is keyed by field. The
 * result is undefined for an enum without options and for a parameter that is neither a toggle, an
 * enum nor a name, such as a date.
 */
function slotOf(param: ReportParamDef): string | undefined {
  if (param.type === 'toggle') return `toggles.${param.id}`;
  if (param.type === 'enum') return param.options?.length ? `${param.id}=${param.options.join('|')}` : undefined;
  return nameFieldOf(param);
}

function reportLine(def: ReportDef): string {
  const slots = def.params.flatMap((param) => {
    // A hidden parameter is left out even if it is required, so the model doesn't learn of it
    // here.
    const slot = param.hidden ? undefined : slotOf(param);
    // For example, a required `order_type` with two options becomes
    // `order_type=sale_order|purchase_order (required)`.
    return slot ? [param.required ? `${slot} (required)` : slot] : [];
  });
  // These ids are matched exactly when the main figure is chosen, so they are given as they are,
  // without labels.
  const asks = def.summary.map(({ id }) => id).join('|');
  const tops = rankColumns(def).join('|');
  // Empty slots and figures are shown as "-", but the top part disappears completely: with no
  // columns to rank by, `tops` is an empty string, and `&&` then adds nothing to the line.
  return `${def.id}: ${slots.join(', ') || '-'}; ask=${asks || '-'}${tops && `; top=${tops}`}`;
}

/** The rules, followed by a line for each report with its parameters and figures. */
export const reportRunGuide = (): string => [reportRunRules, ...reportDefs.map(reportLine)].join('\n');
