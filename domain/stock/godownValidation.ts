import { type PartyProblemCode, validateParty } from '../parties/partyValidation';
import { type FieldProblem, letterCount } from '../shared/fieldProblem';

export const GodownType = {
  main: 'main',
  godown: 'godown',
  retail: 'retail',
  wholesale: 'wholesale',
  assembly: 'assembly',
  other: 'other',
} as const;
export type GodownType = (typeof GodownType)[keyof typeof GodownType];

/**
 * The types that a user can choose. "main" is not among them, since each company has one main godown from the start.
 */
export const godownTypeChoices = ['godown', 'retail', 'wholesale', 'assembly', 'other'] as const satisfies GodownType[];

export const GODOWN_NAME_MAX = 80;

export interface GodownFields {
  readonly name: string;
  readonly type: string;
  readonly isMain: boolean;
  readonly phone?: string | null;
  readonly email?: string | null;
  readonly gstin?: string | null;
  readonly pincode?: string | null;
}

export type GodownProblemCode = PartyProblemCode | 'type_invalid' | 'contact_required';

export function validateGodown(fields: GodownFields): FieldProblem<GodownProblemCode>[] {
  const problems: FieldProblem<GodownProblemCode>[] = [];
  const name = fields.name.trim();
  if (name === '') problems.push({ code: 'name_required', field: 'name' });
  else if (letterCount(name) > GODOWN_NAME_MAX) problems.push({ code: 'name_too_long', field: 'name' });

  const types: readonly string[] = fields.isMain ? ['main'] : godownTypeChoices;
  if (!types.includes(fields.type)) problems.push({ code: 'type_invalid', field: 'type' });

  const { phone, email, gstin, pincode } = fields;
  if (!phone?.trim() && !email?.trim()) problems.push({ code: 'contact_required', field: 'phone' });
  return [...problems, ...validateParty({ phone, email, gstin, pincodes: [pincode ?? ''] })];
}
