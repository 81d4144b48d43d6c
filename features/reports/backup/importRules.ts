/*
 * Holds the rules of the backup import as plain functions without state or requests: which step is
 * shown, which drafts are made from the users found, what is wrong with a draft, and what prevents
 * the start. Drafts come from the service's report, the user edits them, and `blockers` checks
 * them with `userProblem`, the same check whose result is shown beside each user. Problems are
 * returned as message ids, so the texts stay with the messages.
 */
import type { ImportJob } from '@/core/api/imports';
import type { PlainMessageId } from '@/core/messages/useT';
import { MAX_BACKUP_BYTES } from '@/domain/company/backupLimit';
import { Role, roleOrder } from '@/domain/company/roles';
import { isRealDay } from '@/domain/shared/dateShape';
import { plainText } from '../../shared/values/plainText';
import { fyOf, fyStartOf } from '../model/reportPeriods';

export { MAX_BACKUP_BYTES };

/** A user found in the uploaded backup. With `include`, the import creates a login for them. */
export interface ImportUserDraft {
  readonly vyaparId: string;
  readonly name: string;
  readonly login: string;
  readonly include: boolean;
  readonly email: string;
  readonly role: string;
  readonly password: string;
}

/**
 * An import can't hand out the owner role. A draft that carries it is reported as a role problem
 * until another role is chosen.
 */
export const importRoles: readonly string[] = roleOrder.filter((role) => role !== Role.owner);

/**
 * A rough check of the form: one @, no spaces, and a dot inside the part after it. It doesn't
 * prove that the address exists.
 */
const emailForm = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
/**
 * Both limits are allowed: 10 and 128 characters pass, 9 and 129 don't.
 */
const PASSWORD_LENGTH = { least: 10, most: 128 };

/**
 * The order here is the order in which the counts are shown. A count whose key is missing from
 * this list doesn't appear.
 */
const countKeys = [
  'firms',
  'parties',
  'party_groups',
  'items',
  'categories',
  'item_categories',
  'units',
  'expense_items',
  'expense_categories',
  'godowns',
  'bank_accounts',
  'prefixes',
  'party_item_rates',
  'settings',
  'party_openings',
  'bank_openings',
  'cash_opening',
  'stock_openings',
  'bills',
  'payments',
  'payment_links',
  'stock_entries',
  'cash_entries',
  'stock_transfers',
  'loyalty_openings',
  'loyalty_adjustments',
] as const;

/**
 * The step that the import screen shows. "uploading" and "pick" (choose a file) are states of the app, all others come
 * from the service.
 */
export const stageOf = (job: ImportJob | null, uploading: boolean): string =>
  uploading ? 'uploading' : (job?.status ?? 'pick');

/** The default start date of an import: the first day of the previous financial year. */
export const defaultStartDate = (today: string, fyStartMonth = 4): string =>
  fyOf(fyStartOf(today, fyStartMonth) - 1, fyStartMonth).from;

/**
 * Users who have not joined or are inactive start out excluded. A login that isn't an email, such
 * as a phone number, leaves the email empty for the user to fill in, and the password is always
 * empty at first.
 */
export const userDrafts = (users: ImportJob['report']['users']): ImportUserDraft[] =>
  users.map(({ vyaparId, name, login, role, joined, active }) => ({
    vyaparId,
    name,
    login,
    include: joined && active,
    email: emailForm.test(login.trim()) ? plainText(login) : '',
    role,
    password: '',
  }));

export function userProblem({ include, email, role, password }: ImportUserDraft): PlainMessageId | null {
  // An excluded user gets no login, so incomplete fields must not block the import. For the
  // others, only the first problem is returned.
  if (!include) return null;
  if (!emailForm.test(email.trim())) return 'import_err_email';
  if (!importRoles.includes(role)) return 'import_err_role';
  return password.length < PASSWORD_LENGTH.least || password.length > PASSWORD_LENGTH.most
    ? 'import_err_password'
    : null;
}

/** The reasons why the import cannot start yet. */
export function blockers(
  job: ImportJob | null,
  drafts: readonly ImportUserDraft[],
  startDate: string,
): PlainMessageId[] {
  // Without a checked job the report can't be judged yet, so this is the only reason given.
  // Otherwise all reasons are collected, and their order matters: `start` reports the first one.
  if (job?.status !== 'checked') return ['import_block_notChecked'];
  const found: PlainMessageId[] = [];
  if (job.report.problems.length > 0) found.push('import_block_problems');
  if (!isRealDay(startDate)) found.push('import_block_startDate');
  if (drafts.some(userProblem)) found.push('import_block_users');
  return found;
}

export const countRows = (counts: ImportJob['report']['counts']) =>
  countKeys
    .map((key) => ({ key, labelId: `import_count_${key}` as const satisfies PlainMessageId, n: counts[key] ?? 0 }))
    .filter(({ n }) => n > 0);

const KB = 1024;
const MB = KB * KB;

export const fileSize = (bytes: number): string =>
  bytes < MB ? `${Math.max(1, Math.round(bytes / KB))} KB` : `${(bytes / MB).toFixed(1)} MB`;
