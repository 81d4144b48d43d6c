import { codeId } from '../messages/codeId';

export const roleLabelId = (role: string) => codeId('role', role);
/** The same, by the name that the forms of sign-in and company know. */
export const roleLabel = roleLabelId;
export const roleDescId = (role: string) => codeId('roleDesc', role);
export const permLabelId = (key: string) => codeId('perm', key);
export const permGroupLabelId = (key: string) => codeId('permGroup', key);
