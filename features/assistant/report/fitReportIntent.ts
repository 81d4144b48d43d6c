/*
 * Fits the arguments of a report intent to what one report defines: its parameters, summary
 * figures and rank columns. A new intent is started with just the report and period, and each
 * other argument is copied over only if its check passes. The arguments passed in are not changed.
 */
import { rankColumns } from '@/domain/reports/rankColumns';
import { reportDef } from '../../reports/model/reportDefs';
import { type NameField, nameFields, nameParamOf } from './nameFields';
import { paramsOfType, type ReportRunArgs } from './reportRunSchema';

type Droppable = NameField | 'status' | 'toggles' | 'ask' | 'top';

/** Keeps only the arguments that the report supports, and lists the others in `dropped`. */
export function fitReportIntent(args: ReportRunArgs): { intent: ReportRunArgs; dropped: Droppable[] } {
  const def = reportDef(args.report);
  // Without a definition there is nothing to check against, so the arguments are returned as they
  // are.
  if (!def) return { intent: args, dropped: [] };

  // If the report can be filtered by party but not by user, a user's name is taken for a party.
  const isParty = args.user && !args.party && nameParamOf(def, 'party') && !nameParamOf(def, 'user');
  // The moved name is cleared from `user`, so it is not also listed as dropped.
  const corrected: ReportRunArgs = isParty ? { ...args, party: args.user, user: undefined } : args;

  const intent: ReportRunArgs = { report: args.report, period: args.period };
  const dropped: Droppable[] = [];
  // An argument that was not given is neither kept nor listed as dropped.
  function keep<Key extends Droppable>(key: Key, fits: (value: NonNullable<ReportRunArgs[Key]>) => boolean) {
    const value = corrected[key];
    if (value === undefined || value === null) return;
    if (fits(value)) intent[key] = value;
    else dropped.push(key);
  }

  for (const field of nameFields) keep(field, () => nameParamOf(def, field) !== undefined);
  keep('status', (status) => paramsOfType(def, 'enum').some(({ options }) => options?.includes(status)));

  // Toggles are checked one by one, unlike the other arguments. If one of two is supported, that
  // one is kept and "toggles" is still listed once in `dropped`.
  const toggles = Object.entries(corrected.toggles ?? {}).filter(([, on]) => on !== undefined);
  const supported = toggles.filter(([id]) => paramsOfType(def, 'toggle').some((param) => param.id === id));
  if (supported.length > 0) intent.toggles = Object.fromEntries(supported);
  if (supported.length < toggles.length) dropped.push('toggles');

  keep('ask', (ask) => def.summary.some(({ id }) => id === ask));
  keep('top', ({ by }) => rankColumns(def).includes(by));
  return { intent, dropped };
}
