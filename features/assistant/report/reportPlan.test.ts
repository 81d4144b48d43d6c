/*
 * Checks how proposed report arguments become a question, how unclear names are settled, and how a
 * finished question is edited, sent or linked. The plans come from one helper with a fixed day and
 * small name lists, so the expected dates and record ids follow from those inputs. The last test
 * covers the ranking of rows on its own. The tests share only constants that they don't change, so
 * they can run in any order.
 */
import { expect, test } from 'vitest';
import type { ReportResult } from '@/core/api/reports';
import type { ReportDef } from '@/domain/reports/reportDef';
import { reportDef } from '../../reports/model/reportDefs';
import { reportCacheKey } from '../../reports/run/storedCopy';
import { editQuestion, questionEdited, questionIntent, questionLink, questionParams } from './plannedQuestion';
import { rankRows } from './reportFigures';
import {
  missingParams,
  type PlanningInputs,
  pickAlias,
  pickName,
  planReportAnswer,
  type ReportPlan,
} from './reportPlan';
import type { ReportRunArgs } from './reportRunSchema';

const calendar = { today: '2026-02-10', fyStartMonth: 4 };
const lists = {
  party: [
    { id: 'P1', name: 'Asha Stores' },
    { id: 'P2', name: 'Muthu Stores' },
    { id: 'P3', name: 'Muthu Traders' },
  ],
  user: [{ id: 'U1', name: 'Oviyan' }],
  godown: [{ id: 'G1', name: 'Main' }],
  bank: [{ id: 'B1', name: 'Current' }],
};
const def = (id: string) => reportDef(id) as ReportDef;

/**
 * The inputs are spread last, so a test that passes `lists` replaces the whole object, not just
 * one kind of name. The cast hides the null that planning returns for an unknown report id.
 */
const plan = (report: string, args: Partial<ReportRunArgs> = {}, inputs: Partial<PlanningInputs> = {}) =>
  planReportAnswer(
    { report, period: 'month', ...args },
    { ...calendar, lists, aliases: {}, askHabits: [], pickHabits: [], ...inputs },
  ) as ReportPlan;

test('a question has the same cache key and link as its report', () => {
  const { question } = plan('sale', { party: { text: 'asha' }, status: 'unpaid' });
  // The key is compared as text, so the order of the parameters matters as well as their values.
  expect(reportCacheKey('C1', 'sale', questionParams(def('sale'), question, {}))).toBe(
    'C1|sale|{"from":"2026-02-01","to":"2026-02-28","status":"unpaid","party_id":"P1"}',
  );
  expect(questionLink(def('sale'), question)).toBe(
    '/reports/sale?period=month&from=2026-02-01&to=2026-02-28&status=unpaid&party_id=P1',
  );
  // A report for a single day takes today when the period runs past it: this month ends on 28
  // February, but the date is the 10th. A period that is already over gives its last day, as with
  // 31 January below.
  expect(questionLink(def('day_book'), plan('day_book').question)).toMatch(/&date=2026-02-10$/);
  expect(plan('day_book', { period: 'last_month' }).question.asOf).toBe('2026-01-31');
  // The intent holds the full name of the record, not the typed "asha".
  expect(questionIntent(question)).toEqual({
    report: 'sale',
    period: 'month',
    party: { text: 'Asha Stores' },
    status: 'unpaid',
  });
});

test.each([
  ['sale', 'oviyan', { user: 'U1' }, []],
  ['sale', 'asha stores', { party: 'P1' }, []],
  ['sale', 'muthu', {}, ['party choose P3,P2']],
  ['expense', 'muthu', {}, ['user none ']],
])('on %s the user "%s" is %j', (report, text, names, choices) => {
  // P3 is in the habits at place 1. P2 isn't there and gets place 2, the length of the list, so P3
  // comes first. The expense report takes no party, so there the unmatched name stays an open
  // choice for `user`.
  const { question, ...made } = plan(report, { user: { text } }, { pickHabits: ['P1', 'P3'] });
  expect(Object.fromEntries(Object.entries(question.names).map(([field, { id }]) => [field, id]))).toEqual(names);
  expect(
    made.choices.map(({ field, status, candidates }) => `${field} ${status} ${candidates.map(({ id }) => id)}`),
  ).toEqual(choices);
});

test('only a picked candidate is learned as an alias, and a required name that was left out is asked for', () => {
  const unclear = plan('party_statement', { party: { text: 'Muthu' } });
  // The party is required, but its open choice already asks for it, so it isn't reported as
  // missing too.
  expect(missingParams(unclear.question, unclear.choices)).toEqual([]);
  expect(pickAlias(unclear, 'party', 'P2')).toEqual({
    kind: 'party',
    phrase: 'Muthu',
    phraseFolded: 'muthu',
    targetId: 'P2',
  });
  expect(pickAlias(unclear, 'party', 'P1')).toBeNull();
  // Picking null removes both the choice and the name, so nothing covers the required party any
  // more.
  const { question, choices } = pickName(unclear, 'party', null);
  expect(missingParams(question, choices)).toEqual([{ kind: 'name', param: 'party_id', field: 'party' }]);
});

test('a required name is only filled in if there is a single record', () => {
  expect(plan('bank_statement').question.names).toEqual({ bank: { id: 'B1', name: 'Current', text: 'Current' } });
  const two = { bank: [...lists.bank, { id: 'B2', name: 'Savings' }] };
  expect(missingParams(plan('bank_statement', {}, { lists: two }).question)).toEqual([
    { kind: 'name', param: 'bank_account_id', field: 'bank' },
  ]);
  // The status goes to whichever enum parameter lists it as an option, here `state`. Required
  // enums are never filled in by planning, so `order_type` is still missing.
  const { question } = plan('order_list', { status: 'open' });
  expect([question.enums, missingParams(question)]).toEqual([
    { state: 'open' },
    [{ kind: 'enum', param: 'order_type', options: ['sale_order', 'purchase_order'] }],
  ]);
});

test('the usual figure comes first unless the question names one or the user chooses all', () => {
  // The first two keys are passed over: one belongs to another report, and the other names no
  // figure of this one. That leaves `balance` ahead of `total`.
  const askHabits = ['purchase:total', 'sale:gone', 'sale:balance', 'sale:total'];
  const { question } = plan('sale', {}, { askHabits });
  expect(question).toMatchObject({ ask: 'balance', askVia: 'habit' });
  expect(plan('sale', { ask: 'total' }, { askHabits }).question).toMatchObject({ ask: 'total', askVia: 'said' });
  expect(editQuestion(question, { period: 'today' }, calendar)).toMatchObject({ ask: 'balance', askVia: 'habit' });
  expect(editQuestion(question, { ask: null }, calendar)).toMatchObject({ ask: null, askVia: null });
});

test('a change of report keeps the parts of the question that the new one supports', () => {
  const intent = {
    party: { text: 'asha' },
    godown: { text: 'main' },
    status: 'unpaid',
    ask: 'total',
    top: { by: 'total' },
  };
  const { question } = plan('sale', intent);
  const edited = editQuestion(question, { report: 'stock_summary' }, calendar);
  expect(questionIntent(edited)).toEqual({ report: 'stock_summary', period: 'month', godown: { text: 'Main' } });
  // Emptying `enums` and `top` alone doesn't count as an edit, while a change of report does.
  expect([questionEdited(question, edited), questionEdited(question, { ...question, enums: {}, top: null })]).toEqual([
    true,
    false,
  ]);
  // Without dates, `custom` has no range to apply, so the question stays as it was.
  expect(editQuestion(question, { period: 'custom' }, calendar)).toEqual(question);
});

test('rows are ranked as numbers, equal ones in their order', () => {
  // Blank, null and "n/a" values are left out of the ranking. Compared as text, 9.5 would come
  // before 10. P0 and P4 both have 10, so P0 stays ahead in either direction.
  const rows = ['10', '9.5', '', 'n/a', '10', null, '-2'].map((balance, at) => ({ party_name: `P${at}`, balance }));
  const ranked = (order: 'asc' | 'desc', totalRows: number) => {
    const top = rankRows(def('all_parties'), { rows, totalRows } as unknown as ReportResult, { by: 'balance', order });
    return [top.rows.map(({ name }) => name).join(), top.partial];
  };
  expect([ranked('desc', 7), ranked('asc', 1850)]).toEqual([
    ['P0,P4,P1', false],
    ['P6,P1,P0', true],
  ]);
});
