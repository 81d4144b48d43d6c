import { Perm } from '@/domain/company/permissions';
import { codeId } from '../messages/codeId';

export const roleLabelId = (role: string) => codeId('role', role);
/** Another name for `roleLabelId`. */
export const roleLabel = roleLabelId;
export const roleDescId = (role: string) => codeId('roleDesc', role);
export const permLabelId = (key: string) => codeId('perm', key);
export const permGroupLabelId = (key: string) => codeId('permGroup', key);

/** Notes about permissions that don't fully work without the permission to see purchase prices. */
const needsCost = new Map<string, 'roles_needsCost' | 'roles_returnNeedsCost'>([
  [Perm.purchasesAmend, 'roles_needsCost'],
  [Perm.purchasesReturn, 'roles_returnNeedsCost'],
]);

export const permNoteId = (key: string) => needsCost.get(key) ?? null;
