import type { ReportDef, ReportParamDef, ReportParamType } from '@/domain/reports/reportDef';

/** The kinds of record that a question can name, as in "sales of Anil". Names are resolved in this order. */
export const nameFields = ['party', 'godown', 'user', 'item', 'category', 'firm', 'party_group', 'bank'] as const;
export type NameField = (typeof nameFields)[number];

export const nameParamType = (field: NameField): ReportParamType => field;

/** For each type of report parameter: the intent's argument that sets it, or "internal" if there is none. */
export const paramTypeSlots = {
  date: 'period',
  enum: 'status',
  toggle: 'toggles',
  text: 'internal',
  party: 'party',
  godown: 'godown',
  user: 'user',
  item: 'item',
  category: 'category',
  firm: 'firm',
  party_group: 'party_group',
  bank: 'bank',
} as const satisfies Record<ReportParamType, string>;

/** The field whose name sets this parameter. Undefined if the parameter is not set by a name. */
export const nameFieldOf = ({ type }: ReportParamDef) => nameFields.find((field) => nameParamType(field) === type);

/** The report's parameter for this kind of name. Undefined if it has none. */
export const nameParamOf = (def: ReportDef, field: NameField) =>
  def.params.find(({ type }) => type === nameParamType(field));
