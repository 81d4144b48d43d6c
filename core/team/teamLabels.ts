import { codeId } from '../messages/codeId';

export const roleLabelId = (role: string) => codeId('role', role);
/** Another name for `roleLabelId`. */
export const roleLabel = roleLabelId;
export const roleDescId = (role: string) => codeId('roleDesc', role);
export const permLabelId = (key: string) => codeId('perm', key);
export const permGroupLabelId = (key: string) => codeId('permGroup', key);
