import type { ReportDef, ReportParamDef, ReportParamType } from '@/domain/reports/reportDef';

/** What a question about a report can name. Every step walks the names in this order. */
export const nameFields = ['party', 'godown', 'user', 'item', 'category', 'firm', 'party_group', 'bank'] as const;
export type NameField = (typeof nameFields)[number];

export const nameParamType = (field: NameField): ReportParamType => field;

/** The argument that fills each type of a report's parameters. */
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

/** The field that fills a parameter, when a name does. */
export const nameFieldOf = ({ type }: ReportParamDef) => nameFields.find((field) => nameParamType(field) === type);

/** The parameter of a report that a name fills, when the report takes such a name. */
export const nameParamOf = (def: ReportDef, field: NameField) =>
  def.params.find(({ type }) => type === nameParamType(field));
